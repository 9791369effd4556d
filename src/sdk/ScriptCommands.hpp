// What play scripts can say to the outside services:
//
//   match seed=7 cash=0.6 RoundTime=60      the next match: boards, entry (cash, points or neither), rules
//   cloud status=Missing startDelay=2       how the cloud services answer; see CloudStandIn::set
//   link https://varnel.example/halvek      a deep link comes in
//   sent scores "score":1284                fails unless a call with this text has been made; the services are the
//                                           names of the files in the data folder
#pragma once

namespace sdk {

void addScriptCommands();

} // namespace sdk
