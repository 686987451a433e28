// What others ask of the contest for the throne.
#pragma once
#include "server/host/Answer.h"

namespace server {

enum class Favour { None, OfServer, OfLegion };  // with the emperor, by who has won him last
Favour favourOf(const Player& player);           // until somebody has, he is with every server
void crownLegionOf(const Player& player);        // for the seasoned player
const char* championOf(int server);              // its best known legion, where nobody plays

}
