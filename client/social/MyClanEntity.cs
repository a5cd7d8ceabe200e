namespace Korvo.Social;

using Korvo.Game.DTO;

/// <summary>The player's own clan.</summary>
public sealed class MyClanEntity
{
    /// <summary>What the player is there.</summary>
    public ClanRoles Role { get; private set; }
}
