namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// Keeps its object, whose parent fills the window, inside the part of the window that is certain to be seen.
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
