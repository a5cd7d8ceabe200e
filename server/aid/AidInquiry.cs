namespace Korvo.LocalServer;

using Korvo.Game.DTO;

/// <summary>What a member has asked his clan for. It lasts until he has collected all of it.</summary>
sealed class AidInquiry : SharedRecord
{
    [Indexed]
    public required string Clan;
    public int Player;
    public int Posted;

    /// <summary>What was asked for, and how much of it.</summary>
    public required ShortItemDto Item;

    public int Received;
    public int Collected;
    public int HelpPoints;

    public int Needed => (int)Item.Value - Received;
    public int Waiting => Received - Collected;
}

/// <summary>The player has asked his clan for something.</summary>
sealed record AidAsked(string Inquiry) : DomainEvent;

/// <summary>Somebody has given to what this player has asked for.</summary>
sealed record AidReceived(string Inquiry) : DomainEvent;
