/*
 * Finds a bounty's name and icon by visual id; the first matching entry wins, and a miss gives
 * false with a null config.
 */
namespace Korvo.Settings.Content;

using Korvo.Engine;

/// <summary>The names and icons of bounties in the labyrinth.</summary>
public sealed class BountiesConfig
{
    public List<BountyConfig> Bounties = [];

    public bool TryGetBounty(string id, out BountyConfig config)
    {
        config = Bounties.Find(x => x.VisualId == id);
        return config != null;
    }
}

public sealed class BountyConfig : ConfigEntry
{
    public string VisualId;
    public string Name;
    public ContentReference Icon;
}
