// A passive skill that strikes back whenever its hero is hit. Two who do so would never stop, so an answer to his own answer
// goes by.
//
//   void action() override {
//       if (!isReply) playFor(*this);
//   }
#pragma once
#include "rules/battle/qoBaseSkill.h"

template <class Base> struct AnsweringSkill : Base {
    const qoHero* answered = nullptr;  // since the last turn began
    bool isReply = false;              // his last wound: the answer to an answer of his
    AnsweringSkill() { this->passiveTriggerType = EPassiveTriggerType::Beattacked; }
    void onHit(qoHero& target, const Hit& hit) override {
        answered = &target;
        Base::onHit(target, hit);
    }
    void suffered(const Hit& hit) override {
        isReply = &hit.attacker == answered && hit.skill.srcSkill->runsAt(EPassiveTriggerType::Beattacked);
    }
    void turnBegins(qoHero&) override { answered = nullptr; }
};
