namespace Korvo.Social;

/// <summary>A clan in the form that the UI shows.</summary>
public abstract class BaseClanEntity
{
    public abstract string ClanId { get; }
    public abstract string ClanName { get; }
    public abstract int ClanPower { get; }

    /// <summary>The clan's tag.</summary>
    public abstract string ClanAlias { get; }

    /// <summary>The description that all players can read.</summary>
    public abstract string Description { get; }
    public abstract string LanguageAlias { get; }

    /// <summary>The minimum power that a player needs to join the clan.</summary>
    public abstract int FromPower { get; }
    public abstract bool IsOurClan { get; }
    public abstract ClanHeraldicEntity ClanHeraldic { get; }

    /// <summary>Whether the player has asked to join, and has not received an answer.</summary>
    public abstract bool IsRequestSent { get; }
}
