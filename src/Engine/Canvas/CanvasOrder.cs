namespace Ombrel.Engine;

internal static class CanvasOrder
{
    /// <summary>Undermost first. Nearly always sorted already, so one pass over the list does it.</summary>
    public static void Sort(List<Canvas> canvases)
    {
        for (int i = 1; i < canvases.Count; i++)
        {
            Canvas canvas = canvases[i];
            int place = i;
            for (; place > 0 && Compare(canvas, canvases[place - 1]) < 0; place--)
                canvases[place] = canvases[place - 1];
            canvases[place] = canvas;
        }
    }

    private static int Compare(Canvas a, Canvas b)
    {
        int order = a.IsOverlay.CompareTo(b.IsOverlay);
        if (order == 0)
            order = CameraOrder(a).CompareTo(CameraOrder(b));
        if (order == 0)
            order = a.SortingLayer.CompareTo(b.SortingLayer);
        if (order == 0)
            order = a.SortingOrder.CompareTo(b.SortingOrder);
        return order != 0 ? order : a.InstanceId.CompareTo(b.InstanceId);
    }

    private static int CameraOrder(Canvas canvas) => canvas.IsOverlay ? 0 : canvas.EventCamera?.Order ?? 0;
}
