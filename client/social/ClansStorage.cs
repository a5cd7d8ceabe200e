namespace Korvo.Social;

using Korvo.Core.DataProvider;

/// <summary>The player's clan and the clans that he has looked for.</summary>
[DataRoot("Clans")]
public sealed class ClansStorage
{
    /// <summary>The server has told of the player's clan, or that he has none.</summary>
    public bool IsClanAvailable { get; private set; }
    public bool IsInClan => PlayerClan != null;
    /// <summary>Null without a clan.</summary>
    public MyClanEntity PlayerClan { get; private set; }

    /// <summary>Null until the server has told of it.</summary>
    public ClanBossData ClanBossData { get; set; }
}
