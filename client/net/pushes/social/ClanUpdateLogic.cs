namespace Korvo.Net;

using Korvo.Core;
using Korvo.Remote.RemoteData;
using Korvo.Social;

/// <summary>
/// Takes the player's clan, or that he has none. Whoever puts an emblem together starts from that of his clan; what he
/// has chosen so far outlives news of anything else.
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
