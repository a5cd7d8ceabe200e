namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// Keeps its object inside <see cref="Device.SafeArea"/>, away from notches and rounded corners. The parent must fill
/// the window.
/// </summary>
public sealed class SafeArea : Component
{
    /// <summary>In pixels of the window.</summary>
    public Rect LastSafeArea { get; private set; }

    protected override void OnEnabled() => Frame();

    protected override void Frame()
    {
        LastSafeArea = Device.SafeArea;
        var window = new Vector2(Device.Width, Device.Height);
        Object.Rect.AnchorMin = LastSafeArea.Min / window;
        Object.Rect.AnchorMax = LastSafeArea.Max / window;
    }
}
