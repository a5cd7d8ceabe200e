namespace Korvo.Net;

using Korvo.Core;
using Korvo.Remote;
using Korvo.Social;

/// <summary>Takes all the players around this one.</summary>
public sealed class FriendsUpdateLogic(AsyncDeserialize deserialize, FriendsController friends) : IClientLogic
{
    public void Event(string jsonObject) => deserialize.Convert<FriendsData>(jsonObject, friends.UpdateData);
}
