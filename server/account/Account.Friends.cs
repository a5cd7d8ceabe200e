/*
 * Keeps the friend lists under the stored name "Circle", not the property's name.
 */
namespace Korvo.LocalServer;

public sealed partial class Account
{
    internal FriendLists FriendLists => Get<FriendLists>(name: "Circle");
}
