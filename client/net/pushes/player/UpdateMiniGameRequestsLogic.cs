namespace Korvo.Net;

using Korvo.Core;
using Korvo.MiniGame;

/// <summary>Takes which recipes may be made by hand at the forge.</summary>
public sealed class UpdateMiniGameRequestsLogic(AsyncDeserialize deserialize, MiniGameRequestsStorage offers)
    : IClientLogic
{
    public void Event(string jsonObject) => deserialize.Convert<MinigameStartModel>(jsonObject, offers.UpdateData);
}
