namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// Sent when a node needs a view. The <see cref="ViewCreator"/> of the current scene creates it, unless it exists
/// already.
/// </summary>
public sealed class CreateViewEvent(string name, string category) : ChannelMessage
{
    public string Name => name;
    public string Category => category;

    /// <summary>
    /// True if the view exists or is being created. Stays false between two scenes, when there is no creator.
    /// </summary>
    public bool IsTaken { get; set; }
}
