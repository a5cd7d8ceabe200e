namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// A list out of which things are pulled. When the pointer gets above its pivot, the pull was meant for one of them, and the
/// list lies again where it lay.
/// </summary>
public sealed class ReturnedScrollRect : ScrollView
{
    public override void OnDrag(PointerEvent e)
    {
        if (!Window.ToLocalPoint(e.Position, out var point))
            return;
        if (point.Y > 0)
            TakeBack();
        else
            base.OnDrag(e);
    }
}
