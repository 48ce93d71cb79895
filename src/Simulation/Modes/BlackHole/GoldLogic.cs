/*
 * Keeps the gold pieces in a quadtree and lets holes take them. SetGoldLayout has to run first to
 * build the tree; until then queries come back empty. In each Update every living hole queries the
 * square around it, eats the pieces that lie within its circle and are not too large, and the suck
 * handler then takes its turn. Eating pays the value through the proxy, removes the piece from the
 * tree and announces its removal.
 */
namespace CSCommon.BlackHole;

/// <summary>The gold on the map. Holes eat what lies in them and is no larger than they are.</summary>
public class GoldLogic
{
    private readonly BlackHoleProxy _proxy;
    private readonly SuckGoldHandler _suckGoldHandler;
    private QuadTree<GoldData>? _container;
    private uint _id;

    public GoldLogic(BlackHoleProxy proxy)
    {
        _proxy = proxy;
        _suckGoldHandler = new SuckGoldHandler(proxy, this);
    }

    public void SetGoldLayout(int layout, fix2 mapSize)
    {
        _container = new QuadTree<GoldData>(new RectFix(fix2.zero, mapSize));
        foreach (GoldLayoutData place in _proxy.Manager.LoadGoldLayout(layout))
        {
            if (_proxy.Manager.GetGoldConfig(place.Id) is not { } config)
                continue;
            // Ids start at 1, since the counter is raised before use.
            var gold = new GoldData(++_id, config, place.Position);
            _container.Insert(gold);
            _proxy.DispatchEvent(MEventType.AddGold, gold);
        }
    }

    public void Update(fix deltaTime)
    {
        List<BlackHoleData> holes = _proxy.Manager.BlackHoleList;
        // The ranking just before this step put the richest first, so going backwards gives the
        // poorest hole the first bite at a piece that several cover.
        for (int i = holes.Count - 1; i >= 0; i--)
        {
            if (!holes[i].IsDead)
                EatGold(holes[i], QueryGold(holes[i].Position, holes[i].PickUpDiameter, holes[i].PickUpDiameter));
        }
        _suckGoldHandler.Update();
    }

    /// <summary>The list is good until the next query.</summary>
    public List<GoldData> QueryGold(fix3 center, fix width, fix height) =>
        _container?.Query(new RectFix(center.x - width * fix.Half, center.z - height * fix.Half, width, height)) ?? [];

    public void EatGold(BlackHoleData hole, GoldData gold)
    {
        if (hole.IsMine)
            _proxy.DispatchEvent(MEventType.EatGold, gold);
        _proxy.UpdateGold(hole, gold.Config.Value);
        (gold.Parent as QuadTreeNode<GoldData>)?.RemoveChild(gold);
        _proxy.DispatchEvent(MEventType.RemoveGold, gold);
    }

    public void SuckGold(BlackHoleData hole) => _suckGoldHandler.Suck(hole);

    public void RemoveBlackHole(BlackHoleData hole) => _suckGoldHandler.BlackHoleDie(hole);

    // A hole that a level has cost its last gold still eats what else lies in it, and so may live on.
    private void EatGold(BlackHoleData hole, List<GoldData> near)
    {
        for (int i = near.Count - 1; i >= 0; i--)
        {
            GoldData gold = near[i];
            // Pieces with an owner are already flying to a hole. The query covers a square, so its
            // corners are cut off here: with a radius of 5, a piece 4 away on both axes has 32 >
            // 25 and stays.
            if (gold.Owner != null || (hole.Position - gold.Position).lengthSquared > hole.PickUpRadiusSq)
                continue;
            // Radius is read again for each piece, so a level won in this loop already counts for
            // the rest of the list.
            if (hole.Radius >= gold.Config.Radius)
            {
                near.RemoveAt(i);
                EatGold(hole, gold);
            }
            else if (hole.IsObserved)
            {
                // A piece that is too large stays where it is and shakes, in each frame that the
                // observed hole covers it.
                _proxy.DispatchEvent(MEventType.ShakeGold, gold);
            }
        }
    }
}
