/*
 * Turns a class name and an argument text into an effect that is ready to be attached. Create
 * looks the name up in Makers, makes a new object and has it read the text through Config. It does
 * not call OnAttach, so the effect it returns is not yet bound to a unit.
 */
using CSCommon.Rogue.Effects;

namespace CSCommon.Rogue;

/// <summary>Makes effects by their class names.</summary>
public static class CustomAbilityFactory
{
    /// <summary>
    /// The keys are the class names themselves, so renaming a class also changes the name that data
    /// must use, and case matters. A new effect can't be made until it has an entry here. Each
    /// entry is a function because effects keep the state of their unit and must not be shared.
    /// </summary>
    private static readonly Dictionary<string, Func<IRogueEffect>> Makers = new()
    {
        [nameof(AddDamageByDistance)] = () => new AddDamageByDistance(),
        [nameof(AddDamageIncByCostCoin)] = () => new AddDamageIncByCostCoin(),
        [nameof(AddRogueByAllyTag)] = () => new AddRogueByAllyTag(),
        [nameof(AddRogueTagEffect)] = () => new AddRogueTagEffect(),
        [nameof(BountyHunter)] = () => new BountyHunter(),
        [nameof(CaveMode)] = () => new CaveMode(),
        [nameof(ChangeBulletModelAsset)] = () => new ChangeBulletModelAsset(),
        [nameof(ChangeBulletPassiveImpact)] = () => new ChangeBulletPassiveImpact(),
        [nameof(ChangeCurrentAnger)] = () => new ChangeCurrentAnger(),
        [nameof(ChangeDamageByCheckBuff)] = () => new ChangeDamageByCheckBuff(),
        [nameof(ChangeDamageByTargetTags)] = () => new ChangeDamageByTargetTags(),
        [nameof(ChangeFightElectricRing)] = () => new ChangeFightElectricRing(),
        [nameof(ChangeFightRotatingBlade)] = () => new ChangeFightRotatingBlade(),
        [nameof(ChangePassiveImpactParams)] = () => new ChangePassiveImpactParams(),
        [nameof(ChangePassiveImpactProb)] = () => new ChangePassiveImpactProb(),
        [nameof(ChangeRogueAttributeEffect)] = () => new ChangeRogueAttributeEffect(),
        [nameof(FireSupport)] = () => new FireSupport(),
        [nameof(FiscalStimulus)] = () => new FiscalStimulus(),
        [nameof(GroupTactic)] = () => new GroupTactic(),
        [nameof(IdleMaster)] = () => new IdleMaster(),
        [nameof(LoneWolf)] = () => new LoneWolf(),
        [nameof(OverrideBuffShield)] = () => new OverrideBuffShield(),
        [nameof(ReduceHp)] = () => new ReduceHp(),
        [nameof(SetPassiveImpactProbByHpLoss)] = () => new SetPassiveImpactProbByHpLoss(),
        [nameof(SlowPlay)] = () => new SlowPlay(),
        [nameof(SpawnUnitsByCoinProduce)] = () => new SpawnUnitsByCoinProduce(),
        [nameof(Synergy)] = () => new Synergy(),
        [nameof(TasteBlood)] = () => new TasteBlood(),
    };

    /// <returns>None for a name that is no effect, and for an argument text that lacks something.</returns>
    public static IRogueEffect? Create(string name, string arg)
    {
        // An unknown name gives null without a log entry, unlike a bad argument text.
        if (!Makers.TryGetValue(name, out Func<IRogueEffect>? make))
            return null;
        IRogueEffect effect = make();
        // Parsing throws the first two of the caught types, and reading past the end of an array
        // the third, as BountyHunter does when its list is empty. Other exceptions pass on to the
        // caller.
        try
        {
            effect.Config(arg);
            return effect;
        }
        catch (Exception e) when (e is FormatException or OverflowException or IndexOutOfRangeException)
        {
            Log.Error($"{name}: \"{arg}\" is no argument text for this effect: {e.Message}");
            return null;
        }
    }
}
