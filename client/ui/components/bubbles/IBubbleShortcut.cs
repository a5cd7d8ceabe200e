namespace Korvo.UI;

/// <summary>
/// Something in the city that waits for the player. While it is off-screen, a marker at the edge of the window points
/// at it.
/// </summary>
public interface IBubbleShortcut
{
    bool IsBubbleShowed();

    /// <summary>The target for the camera: a citizen, a type of building or a pivot.</summary>
    string GetTargetId();
}
