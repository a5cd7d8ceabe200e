namespace Korvo.Social;

/// <summary>A clan as the screens show it.</summary>
public abstract class BaseClanEntity
{
    public abstract string ClanId { get; }
    public abstract string ClanName { get; }
    public abstract int ClanPower { get; }

    /// <summary>The clan's tag.</summary>
    public abstract string ClanAlias { get; }

    /// <summary>What it says about itself to everybody.</summary>
    public abstract string Description { get; }
    public abstract string LanguageAlias { get; }

    /// <summary>The power that a newcomer needs.</summary>
    public abstract int FromPower { get; }
    public abstract bool IsOurClan { get; }
    public abstract ClanHeraldicEntity ClanHeraldic { get; }

    /// <summary>The player has asked to join it, and waits for the answer.</summary>
    public abstract bool IsRequestSent { get; }
}
