namespace Korvo.Net;

using Korvo.Core;
using Korvo.Remote;
using Korvo.Social;

/// <summary>Receives the player's friends, friend requests and blocked players.</summary>
public sealed class FriendsUpdateLogic(AsyncDeserialize deserialize, FriendsController friends) : IClientLogic
{
    public void Event(string jsonObject) => deserialize.Convert<FriendsData>(jsonObject, friends.UpdateData);
}
