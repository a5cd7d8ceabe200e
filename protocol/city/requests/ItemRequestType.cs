namespace Korvo.Game.ItemRequests;

public enum ItemRequestType
{
    buy = 0,
    sell = 1,
    gift = 2,
}
