namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// A list out of which things are pulled. It lets go when the pointer gets above its pivot, and lies again where it lay if
/// the pull was meant for one of them.
/// </summary>
public sealed class ReturnedScrollRect : ScrollView
{
    /// <summary>Rise by way: who pulls more level than this scrolls, even if his hand drifts over the edge.</summary>
    const float Flattest = 0.15f;

    /// <summary>Whether the press was on something that can be pulled out.</summary>
    public Func<bool> IsOneMeant { get; set; }

    public override void OnDrag(PointerEvent e)
    {
        if (!Window.ToLocalPoint(e.Position, out var point))
            return;
        var way = e.Position - e.PressPosition;
        if (point.Y <= 0)
        {
            base.OnDrag(e);
        }
        else if (IsOneMeant() && MathF.Abs(way.Y) >= Flattest * MathF.Abs(way.X))
        {
            TakeBack();
        }
        else
        {
            OnEndDrag(e);
            Stop();
        }
    }
}
