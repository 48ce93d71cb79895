namespace CSCommon.WildMonsterGroupAI;

/// <summary>Only walks about.</summary>
public class NoAttackBehaviour(WildMonsterGroupAIProxy proxy) : BehaviourBase(proxy);
