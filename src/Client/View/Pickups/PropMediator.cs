using System.Numerics;
using CSCommon.Prop.Data;
using Ombrel.Kernal;

namespace ClientOnly.Prop;

public sealed class PropMediator(GameFacade facade, Transform[] layers) : PickupMediator<PropData, DropData, PropView>(facade, layers)
{
    private StageProxy _stageProxy = null!;

    public IReadOnlyDictionary<PropData, PropView> Props => Views;

    public override void Start()
    {
        base.Start();
        _stageProxy = RetrieveProxy<StageProxy>();
        AddEventListener(MEventType.AddProp, args => Add(args.GetData<PropData>()), 0);
        AddEventListener(MEventType.RemoveProp, args => Remove(args.GetData<PropData>()), 0);
        AddEventListener(MEventType.MoveProp, Move, 0);
        AddEventListener(MEventType.StopProp, args => Stop(args.GetData<PropData>()), 0);
    }

    protected override DropData KindOf(PropData thing) => thing.Drop;

    protected override PropView Create(PropData thing) => new(thing.Drop, Layers[0]);

    private void Add(PropData prop)
    {
        PropView view = Show(prop, prop.Position);
        view.View.LocalScale = new Vector3((float)_stageProxy.Mode.GetLootsScale(prop.Drop.LootsType, prop.Count));
        view.Rotation = 0f;
        view.Speed = (float)prop.Speed;
    }
}
