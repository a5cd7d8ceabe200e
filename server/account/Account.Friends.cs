namespace Korvo.LocalServer;

public sealed partial class Account
{
    internal FriendLists Circle => Get<FriendLists>();
}
