using Ombrel.Kernal;

namespace ClientOnly.Hud;

/// <summary>
/// The skills of the player's troop, each with a button and a number key. A press is sent as the slot's button; what it does
/// comes back with the frames.
/// </summary>
public sealed class BattleBar : Component
{
    [Stored] private SkillButton? _template;

    private readonly List<SkillButton> _buttons = [];

    // The troop's own skills come before those of its heroes. A slot keeps its key when its hero has fallen.
    private readonly List<int> _slots = [];

    protected override void OnFrame()
    {
        GameFacade? facade = HostLuaBridge.Facade;
        List<SkillData>? skills = null;
        if (facade != null && FindTroop(facade) is { } troop)
            Collect(skills = facade.RetrieveProxy<SkillProxy>().Manager.GetSkill(troop));
        else
            _slots.Clear();
        while (_buttons.Count < _slots.Count)
            AddButton();
        for (int i = 0; i < _buttons.Count; i++)
        {
            _buttons[i].SceneObject.SetActive(i < _slots.Count);
            if (i >= _slots.Count)
                continue;
            if (Find(skills, _slots[i]) is not { } skill)
            {
                _buttons[i].ShowFallen();
                continue;
            }
            _buttons[i].Show(skill, facade!.RetrieveProxy<StageProxy>().Time);
            if (!PointerEvents.IsTyping && (Platform.Input.WasKeyPressed(Key.D1 + i) || Platform.Input.WasKeyPressed(Key.Keypad1 + i)))
                Press(_buttons[i]);
        }
    }

    /// <summary>Only while the player has something to say.</summary>
    private static TroopData? FindTroop(GameFacade facade)
    {
        StageProxy stage = facade.RetrieveProxy<StageProxy>();
        bool isPlayed = GameGlobalSetting.FightGmState && stage is { IsReady: true, AutoFight: false }
            && !facade.RetrieveProxy<GameStateProxy>().IsFinished && !facade.LogicFrame.IsWatched;
        return isPlayed ? facade.RetrieveProxy<TroopsProxy>().Manager.MyTroop : null;
    }

    private void Collect(List<SkillData>? skills)
    {
        for (int i = 0; i < skills?.Count; i++)
        {
            int slot = skills[i].SlotIndex;
            if (skills[i].IsNormalAttack || slot is < GamepadProxy.MinCommonSkillSlotIndex or >= GamepadProxy.ShortcutIndex)
                continue;
            int place = _slots.BinarySearch(slot);
            if (place < 0)
                _slots.Insert(~place, slot);
        }
    }

    private static SkillData? Find(List<SkillData>? skills, int slot)
    {
        for (int i = 0; i < skills?.Count; i++)
        {
            if (skills[i].SlotIndex == slot && !skills[i].IsNormalAttack)
                return skills[i];
        }
        return null;
    }

    private void AddButton()
    {
        SkillButton button = _template!.SceneObject.Clone(Transform).GetComponent<SkillButton>()!;
        button.Init(_buttons.Count + 1, () => Press(button));
        _buttons.Add(button);
    }

    private static void Press(SkillButton button) =>
        HostLuaBridge.Facade?.RetrieveProxy<GamepadProxy>().Manager.AddButton(button.Slot);
}
