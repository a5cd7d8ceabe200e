namespace Korvo.UI;

using Korvo.Engine;

/// <summary>A scroll view that lets go when the pointer is pulled above its pivot.</summary>
[Unused]
public sealed class ReturnedScrollRect : ScrollView
{
    public override void OnDrag(PointerEvent e)
    {
        if (!Window.ToLocalPoint(e.Position, out var point))
            return;
        if (point.Y > 0)
        {
            OnEndDrag(e);
            Stop();
        }
        else
        {
            base.OnDrag(e);
        }
    }
}
