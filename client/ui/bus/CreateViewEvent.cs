namespace Korvo.UI;

using Korvo.Engine;

/// <summary>A node needs a view; whoever can make it does so unless it exists.</summary>
public sealed class CreateViewEvent(string name, string category) : ChannelMessage
{
    public string Name => name;
    public string Category => category;

    /// <summary>The view exists or is on its way. Between two scenes nobody makes any.</summary>
    public bool IsTaken { get; set; }
}
