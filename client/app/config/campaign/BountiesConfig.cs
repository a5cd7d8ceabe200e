namespace Korvo.Settings.Content;

using Korvo.Engine;

/// <summary>How the bounties of the labyrinth look.</summary>
public sealed class BountiesConfig
{
    public List<BountyConfig> Bounties = [];

    public bool TryGetBounty(string id, out BountyConfig config)
    {
        config = Bounties.Find(x => x.VisualId == id);
        return config != null;
    }
}

/// <summary>The look of one bounty.</summary>
public sealed class BountyConfig : ConfigEntry
{
    public string VisualId;
    public string Name;
    public ContentReference Icon;
}
