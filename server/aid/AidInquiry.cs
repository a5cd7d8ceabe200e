namespace Korvo.LocalServer;

using Korvo.Game.DTO;

/// <summary>
/// The items that a player asks of his clan. Removed when he has collected all of them. The client calls it a request.
/// </summary>
sealed class AidInquiry : SharedRecord
{
    [Indexed]
    public required string Clan;
    public int Player;
    public int Posted;

    /// <summary>The item, with the amount that the player needs.</summary>
    public required ShortItemDto Item;

    public int Received;
    public int Collected;
    public int HelpPoints;

    /// <summary>How many items the clan has not given yet.</summary>
    public int Needed => (int)Item.Value - Received;

    /// <summary>How many given items the player has not collected yet.</summary>
    public int Waiting => Received - Collected;
}

/// <summary>The player has asked his clan for an item.</summary>
sealed record AidRequested(string Inquiry) : DomainEvent;

/// <summary>A clan member has given items for this player's inquiry.</summary>
sealed record AidReceived(string Inquiry) : DomainEvent;
