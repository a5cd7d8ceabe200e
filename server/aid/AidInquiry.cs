namespace Korvo.LocalServer;

using Korvo.Game.DTO;

/// <summary>A player's request for items from his clan. It is removed when he has collected all of them.</summary>
sealed class AidInquiry : SharedRecord
{
    [Indexed]
    public required string Clan;
    public int Player;
    public int Posted;

    /// <summary>The requested item, with its amount.</summary>
    public required ShortItemDto Item;

    public int Received;
    public int Collected;
    public int HelpPoints;

    /// <summary>How many items the clan has not given yet.</summary>
    public int Needed => (int)Item.Value - Received;

    /// <summary>How many given items the player has not collected yet.</summary>
    public int Waiting => Received - Collected;
}

/// <summary>The player has requested an item from his clan.</summary>
sealed record AidRequested(string Inquiry) : DomainEvent;

/// <summary>A clan member has given items for this player's request.</summary>
sealed record AidReceived(string Inquiry) : DomainEvent;
