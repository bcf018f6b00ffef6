// The promotions that end the chunin and the jounin exam. Each takes the `rewards` of the server's reply, and does
// nothing without any.
#pragma once

#include "app/Main.h"

void makeChunin(Main& main, const Value& rewards);
void makeJounin(Main& main, const Value& rewards);
