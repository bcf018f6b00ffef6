// What a reply grants. The `grant…` functions change the player's state, and are made to be the `apply` of a call.
#pragma once

#include "app/Main.h"

// Both add a reward list, and the next level if the reply has `level_up`. Services differ in what they call the list.
void grantReward(const Value& reply);  // `reward`
void grantRewards(const Value& reply); // `rewards`

// For a reply that gives the new total in `xp`, whether or not it has `level_up`.
void grantExperience(const Value& reply);
// The same where the reply names the level itself, as after a battle. What it leaves out stays.
void takeExperience(const Value& reply);

// For a reply that names nothing: the skill is learned, and takes its predecessor's place, also in the set.
Main::OnReply learning(const QString& skill, const QString& predecessor = {});

// Shows these rewards, and over them the new level if the reply has `level_up`.
void showGranted(Main& main, const Value& reply, const Value& rewards, const QString& background = "default");

// For a claim that no overlay covers: grants and shows the reward, though the screen may have closed by then.
Main::OnReply claiming(Main& main, const QString& background = "default");
