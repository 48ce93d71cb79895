using Protocol;

namespace CSCommon.WildMonsterAI;

/// <summary>Lets monsters and pets fight, each on its own.</summary>
public class WildMonsterAIProxy(GameFacade facade) : Proxy(facade)
{
    // By group and then by unit, rising: the order in which they think.
    private readonly List<(ulong Key, WildMonsterAI AI)> _ais = [];
    private readonly List<WildMonsterAI> _aiList = [];

    public override void Clear()
    {
        _ais.Clear();
        _aiList.Clear();
    }

    /// <summary>Who starts to fight meanwhile waits for the next frame.</summary>
    public override void EnterFrame(fix deltaTime, CsFrame frame)
    {
        if (GameState.IsFinished)
            return;
        _aiList.Clear();
        for (int i = 0; i < _ais.Count; i++)
            _aiList.Add(_ais[i].AI);
        for (int i = 0; i < _aiList.Count; i++)
            _aiList[i].Update(deltaTime);
    }

    public void StartFight(RoleData role)
    {
        if (role.IsDead || role.Group == null)
            return;
        ulong key = KeyOf(role.Group, role.Id);
        int place = PlaceOf(key);
        if (place < _ais.Count && _ais[place].Key == key)
            return;
        WildMonsterAI ai = new();
        _ais.Insert(place, (key, ai));
        ai.Init(this, role);
    }

    /// <summary>The confused and the taunted fight on, unless their group is dead.</summary>
    public void StopFight(RoleData role)
    {
        if (role.Group is not { } group || (!group.IsDead && (role.IsConfusion || role.IsTaunt)))
            return;
        ulong key = KeyOf(group, role.Id);
        int place = PlaceOf(key);
        if (place < _ais.Count && _ais[place].Key == key)
            StopAt(place);
    }

    public void RemoveGroup(GroupData group)
    {
        int place = PlaceOf(KeyOf(group, 0));
        while (place < _ais.Count && _ais[place].Key >> 32 == group.Id)
            StopAt(place);
    }

    private void StopAt(int place)
    {
        WildMonsterAI ai = _ais[place].AI;
        _ais.RemoveAt(place);
        ai.Stop();
    }

    private static ulong KeyOf(GroupData group, uint unitId) => (ulong)group.Id << 32 | unitId;

    // The first place whose key is not below the given one.
    private int PlaceOf(ulong key)
    {
        int low = 0;
        int high = _ais.Count;
        while (low < high)
        {
            int middle = (low + high) / 2;
            if (_ais[middle].Key < key)
                low = middle + 1;
            else
                high = middle;
        }
        return low;
    }
}
