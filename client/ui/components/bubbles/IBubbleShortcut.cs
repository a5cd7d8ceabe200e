namespace Korvo.UI;

/// <summary>
/// Something that waits for the player in the city. While it is out of sight, a marker at the window's edge leads to
/// it.
/// </summary>
public interface IBubbleShortcut
{
    bool IsBubbleShowed();

    /// <summary>What the camera goes to: a citizen, a type of building or a pivot.</summary>
    string GetTargetId();
}
