/*
 * Writes a region to the current connection, where later requests read it. The country comes from
 * a static property that GetIPDataTask fills, so that task must have run first.
 */
namespace Korvo.Tasks;

using Korvo.App;
using Korvo.Const;
using Korvo.Core;
using Korvo.Net;

/// <summary>Sets the region to the player's country. Developers can choose another one.</summary>
public sealed class SetHostRegionTask(
    GameMessenger gameMessenger,
    HostController hostController,
    ClientSettingsController clientSettings
) : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        if (hostController.RealmType is not { } realmType)
        {
            TaskError(MessagesConst.SERVER_NOT_AVAILABLE.Translate());
            return;
        }

        string customRegion = clientSettings.GetValueString(ClientSettingType.CustomRegion);
        // Both conditions must hold. A custom region that is saved on the device has no effect in
        // prod, where the country code is used.
        bool hasCustomRegion = realmType == EnvironmentType.dev && !string.IsNullOrEmpty(customRegion);
        string region = hasCustomRegion ? customRegion : GetIPDataTask.CountryCode;
        hostController.CurrentConnectData.SetRegion(region);
        TaskComplete();
    }
}
