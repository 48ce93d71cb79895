using CSCommon.Box.Data;
using Ombrel.Kernal;

namespace ClientOnly.Box;

public sealed class BoxMediator(GameFacade facade, Transform[] layers) : PickupMediator<BoxData, BoxConfig, BoxView>(facade, layers)
{
    public override void Start()
    {
        base.Start();
        AddEventListener(MEventType.AddBox, args => Add(args.GetData<BoxData>()), 0);
        AddEventListener(MEventType.RemoveBox, args => Remove(args.GetData<BoxData>()), 0);
        AddEventListener(MEventType.MoveBox, Move, 0);
    }

    protected override BoxConfig KindOf(BoxData thing) => thing.Config;

    protected override BoxView Create(BoxData thing) => new(thing.Config, Layers[0]);

    private void Add(BoxData box) => Show(box, box.Position).Rotation = 0f;
}
