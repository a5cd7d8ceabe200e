/*
 * Takes the ItemsToHide out of a pushed record and hands them to SkinStorage, which receives
 * nothing else from the record.
 */
namespace Korvo.Net;

using Korvo.Core;
using Korvo.Game.Skins;
using Korvo.Remote;

/// <summary>Receives the skins that must be hidden.</summary>
public sealed class UpdateSkinsLogic(AsyncDeserialize deserialize, SkinStorage skins) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<SkinListCallbackModel>(jsonObject, record => skins.UpdateSkinItems(record.ItemsToHide));
}
