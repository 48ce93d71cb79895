namespace CSCommon.CommanderSealDungeon;

// The squad stands in rings around its middle, which marches up the field and is steered sideways.
public partial class DungeonFight
{
    private const int MostSoldiers = 10_000;

    private static readonly fix SidewaysStep = fix.FromRaw(34359738);
    private static readonly fix SoldierSpeed = fix.FromRaw(1288490188);

    private fix3 _moveSpeed;
    private fix3 _offsetPos;

    // How far the squad reaches from its middle.
    private fix _offsetL;
    private fix _offsetR;
    private fix _offsetT;
    private fix _offsetB;

    /// <summary>The middle of the squad.</summary>
    public fix3 OffsetPos => _offsetPos;

    /// <summary>Its step in a frame.</summary>
    public fix3 MoveSpeed => _moveSpeed;

    public fix OffsetB => _offsetB;
    public fix OffsetR => _offsetR;

    /// <summary>The squad's depth, by which it begins on the field.</summary>
    public fix OffsetX { get; private set; }

    /// <summary>The joystick; nobody steers a melee or a won run.</summary>
    public void Steer(fix sideways)
    {
        if (!_isWon && !IsAutoFight && MySoldiers.Count > 0)
            _moveSpeed = new fix3(sideways * SidewaysStep, fix.Zero, _commanderSealData.Speed);
    }

    /// <summary>Straight on.</summary>
    public void StopMove() => _moveSpeed = MySoldiers.Count > 0 ? new fix3(fix.Zero, fix.Zero, _commanderSealData.Speed) : fix3.zero;

    /// <returns>Whether the squad was held at a side of the field.</returns>
    private bool Move(fix3 step, bool setPos)
    {
        _offsetPos += step;
        bool clamped = _moveSpeed.x != fix.Zero && HoldInField();
        if (setPos)
            PlaceSoldiers();
        return clamped;
    }

    private void PlaceSoldiers()
    {
        foreach (Soldier soldier in MySoldiers)
            soldier.SoldierData.Position = soldier.SoldierData.Position1 + _offsetPos;
    }

    private bool HoldInField()
    {
        fix right = _mapData.Size.x - _offsetR;
        if (_offsetPos.x >= right)
            _offsetPos.x = right;
        else if (_offsetPos.x <= -_offsetL)
            _offsetPos.x = -_offsetL;
        else
            return false;
        return true;
    }

    /// <summary>Arranges the squad anew, and lets it grow to a number.</summary>
    /// <param name="setPos">Whether those who are there take their new places at once.</param>
    private void LayoutMySoldiers(int num, bool setPos)
    {
        if (Manager.GetCommanderSealMonsterConfig(_curGroupSealDef.SoldierID) is not { } kind)
        {
            Log.Error("CommanderSealMonsterDef: no row " + _curGroupSealDef.SoldierID);
            return;
        }
        ResetOriginOffset(kind);
        int before = MySoldiers.Count;
        fix width = kind.Width, radius = fix.Zero, angle = fix.Zero;
        int ring = 0, start = 0, end = 0;
        for (int i = 0; i < before || i < num; i++)
        {
            if (end < i)
            {
                radius = ++ring * width;
                int capacity = fix.FloorToInt(radius * fixMath.TwoPi / width);
                angle = fixMath.TwoPi / capacity;
                start = end;
                end += capacity;
            }
            fix turn = angle * (i - start);
            if (i >= before && !AddSoldier())
                break;
            CommanderSealMonsterData soldier = MySoldiers[i].SoldierData;
            soldier.Position1 = new fix3(radius * fix.FastCos(turn), fix.Zero, radius * fix.FastSin(turn));
            soldier.Rotation = fixMath.PiOver2;
            Extend(soldier);
        }
        OffsetX = GetOffset(num, width);
        if (_offsetPos == fix3.zero)
            _offsetPos = new fix3(_mapData.Size.x / fix.Two, fix.Zero, OffsetX);
        else
            CheckOutBound();
        Announce(before, setPos);
    }

    private bool AddSoldier()
    {
        if (MySoldiers.Count >= MostSoldiers || AddUnit(_curGroupSealDef.SoldierID) is not { } data)
            return false;
        data.Speed = SoldierSpeed;
        MySoldiers.Add(new Soldier(data, _roleProxy));
        return true;
    }

    private void Announce(int before, bool setPos)
    {
        for (int i = 0; i < MySoldiers.Count; i++)
        {
            CommanderSealMonsterData soldier = MySoldiers[i].SoldierData;
            if (i < before && !setPos)
            {
                proxy.DispatchEvent(MEventType.SyncRoleRotation, soldier);
                continue;
            }
            soldier.Position = soldier.Position1 + _offsetPos;
            proxy.DispatchEvent(i < before ? MEventType.SyncRolePositionAndRotation : MEventType.AddRoleToMap, soldier);
            if (i >= before)
                proxy.RogueHooks.OnRoleAddedToMap?.Invoke(soldier);
        }
    }

    /// <summary>A third of a soldier's width for each ring that so many fill, and half of that.</summary>
    private static fix GetOffset(int count, fix width)
    {
        fix third = width / fix.Three;
        fix target = third * (count - 1);
        int rings = 0;
        for (fix sum = fix.Zero; sum < target;)
            sum += third * fix.FloorToInt(fixMath.TwoPi * ++rings);
        return third * (rings + fix.Half);
    }

    private void ResetOriginOffset(CommanderSealMonsterData kind)
    {
        _offsetR = kind.Model.HalfWidth + fix.Half;
        _offsetL = -_offsetR;
        _offsetT = kind.Model.HalfHeight;
        _offsetB = -_offsetT;
    }

    private void Extend(CommanderSealMonsterData soldier)
    {
        fix3 place = soldier.Position1;
        fix halfWidth = soldier.Model.HalfWidth + fix.Half, halfHeight = soldier.Model.HalfHeight;
        fix side = place.x <= fix.Zero ? place.x - halfWidth : place.x + halfWidth;
        _offsetL = fixMath.min(_offsetL, side);
        _offsetR = fixMath.max(_offsetR, side);
        fix depth = place.z <= fix.Zero ? place.z - halfHeight : place.z + halfHeight;
        _offsetB = fixMath.min(_offsetB, depth);
        _offsetT = fixMath.max(_offsetT, depth);
    }

    private void CheckOutBound()
    {
        if (_offsetPos.x < -_offsetL)
            _offsetPos.x = -_offsetL;
        else if (_offsetPos.x > _mapData.Size.x - _offsetR)
            _offsetPos.x = _mapData.Size.x - _offsetR;
    }
}
