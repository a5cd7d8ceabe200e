namespace Korvo.LocalServer;

public sealed partial class Account
{
    internal ClanMembership ClanMembership => Get<ClanMembership>(name: "Allegiance");
}

/// <summary>The player's clan. His power and the date of his entry are stored in <see cref="Clan.Members"/>.</summary>
public sealed class ClanMembership
{
    /// <summary>The id of the clan; null if the player has none.</summary>
    public string? Clan;
}
