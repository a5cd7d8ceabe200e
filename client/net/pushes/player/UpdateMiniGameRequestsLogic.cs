namespace Korvo.Net;

using Korvo.Core;
using Korvo.MiniGame;

/// <summary>Receives the recipes that the player can craft by hand in the mini game.</summary>
public sealed class UpdateMiniGameRequestsLogic(AsyncDeserialize deserialize, MiniGameRequestsStorage offers)
    : IClientLogic
{
    public void Event(string jsonObject) => deserialize.Convert<MinigameStartModel>(jsonObject, offers.UpdateData);
}
