namespace Korvo.Net;

using Korvo.Core;
using Korvo.Remote.RemoteData;
using Korvo.Social;

/// <summary>
/// Receives the player's clan; null if he has none. If the clan has a new emblem, the emblem editor starts with it.
/// Other updates do not change the player's selection there.
/// </summary>
public sealed class ClanUpdateLogic(
    ClansController clansController,
    ClanLogoStorage clanLogoStorage,
    AsyncDeserialize deserialize
) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<ClanPrivateModel>(
            jsonObject,
            model =>
            {
                clansController.UpdateData(model);
                if (model.ClanPrivateInfo is { } clan && !clanLogoStorage.IsDefault(clan.Crest))
                    clanLogoStorage.GetHeraldicInfo(clan.Crest);
            }
        );
}
