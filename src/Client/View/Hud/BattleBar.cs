using CSCommon.GameState;
using CSCommon.Gamepad;
using CSCommon.Skill;
using CSCommon.Skill.Data;
using CSCommon.Stage;
using CSCommon.Troops;
using CSCommon.Troops.Data;
using Ombrel.Kernal;

namespace ClientOnly.Hud;

/// <summary>
/// The skills of the player's troop, each with a button and a number key. A press is sent as the slot's button; what it does
/// comes back with the frames.
/// </summary>
public sealed class BattleBar : Component
{
    [Stored] private SkillButton? Template;

    private readonly List<SkillButton> _buttons = [];
    private readonly List<SkillData> _skills = [];

    protected override void OnFrame()
    {
        GameFacade? facade = HostLuaBridge.Facade;
        _skills.Clear();
        if (facade != null && FindTroop(facade) is { } troop)
            Collect(facade.RetrieveProxy<SkillProxy>().Manager.GetSkill(troop));
        while (_buttons.Count < _skills.Count)
            AddButton();
        for (int i = 0; i < _buttons.Count; i++)
        {
            if (i >= _skills.Count)
            {
                _buttons[i].SceneObject.SetActive(false);
                continue;
            }
            _buttons[i].SceneObject.SetActive(true);
            _buttons[i].Show(_skills[i], facade!.RetrieveProxy<StageProxy>().Time);
            if (Platform.Input.WasKeyPressed(Key.D1 + i) || Platform.Input.WasKeyPressed(Key.Keypad1 + i))
                Press(_buttons[i]);
        }
    }

    /// <summary>Only while the player has something to say.</summary>
    private static TroopData? FindTroop(GameFacade facade)
    {
        var stage = facade.RetrieveProxy<StageProxy>();
        bool isPlayed = stage is { IsReady: true, AutoFight: false } && !facade.RetrieveProxy<GameStateProxy>().IsFinished
            && !facade.LogicFrame.IsReplay && !facade.LogicFrame.IsAudience;
        return isPlayed ? facade.RetrieveProxy<TroopsProxy>().Manager.MyTroop : null;
    }

    // By slot: the troop's own skills come before those of its heroes.
    private void Collect(List<SkillData>? skills)
    {
        for (int i = 0; i < skills?.Count; i++)
        {
            if (skills[i].IsNormalAttack || skills[i].SlotIndex is < GamepadProxy.MinCommonSkillSlotIndex or >= GamepadProxy.ShortcutIndex)
                continue;
            int place = _skills.Count;
            while (place > 0 && _skills[place - 1].SlotIndex > skills[i].SlotIndex)
                place--;
            _skills.Insert(place, skills[i]);
        }
    }

    private void AddButton()
    {
        var button = Template!.SceneObject.Clone(Transform).GetComponent<SkillButton>()!;
        button.Init(_buttons.Count + 1, () => Press(button));
        _buttons.Add(button);
    }

    private static void Press(SkillButton button) =>
        HostLuaBridge.Facade?.RetrieveProxy<GamepadProxy>().Manager.AddButton(button.Slot);
}
