namespace Korvo.Net;

using Korvo.Core;
using Korvo.Remote.RemoteData;
using Korvo.Social;

/// <summary>
/// Receives the player's clan; null if the player is not in a clan. If the clan has a new emblem, the emblem editor
/// starts with this emblem. Other updates do not change the selection in the editor.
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
