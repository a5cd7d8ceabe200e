namespace Korvo.Game.ItemRequests;

/// <summary>What the citizen wants to do in a trade: "buy" means that the player sells.</summary>
public enum ItemRequestType
{
    buy = 0,
    sell = 1,
    gift = 2,
}
