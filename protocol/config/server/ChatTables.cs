namespace Korvo.Protocol;

/// <summary>What the server needs for the chat.</summary>
public sealed class ChatTables
{
    public List<PublicChannel> Channels = [];
    public List<Gossip> Gossip = [];
}

/// <summary>A channel that nobody has to join.</summary>
public sealed class PublicChannel
{
    public string Id;

    /// <summary>The code of the language that its readers play in; null if it is for everybody.</summary>
    public string Language;

    /// <summary>Seconds between two messages of one player.</summary>
    public int Pause;
}

/// <summary>A few lines for the players whom the server plays.</summary>
public sealed class Gossip
{
    public string Id;
    public GossipOccasion When;

    /// <summary>
    /// The key of the words of which somebody must have written one to be answered with it; null for none.
    /// </summary>
    public string Words;

    /// <summary>The keys of the lines. Among themselves two take turns.</summary>
    public List<string> Lines = [];
}

public enum GossipOccasion
{
    Idle,
    Greeted,
    Asked,
    Puzzled,
    Proud,
    Welcome,
    Newcomer,
}
