#pragma once

namespace server {

class Store;

// Brings the tables of a new or an older saved game up to date, all at once or not at all. Refuses a newer game's.
void upgradeTables(Store& store);

} // namespace server
