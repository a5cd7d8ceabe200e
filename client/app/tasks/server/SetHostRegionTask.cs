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
            TaskError(MessagesConst.SERVER_NOT_AVAILABLE.Translate(), false);
            return;
        }
        string custom = clientSettings.GetValueString(ClientSettingType.CustomRegion);
        hostController.CurrentConnectData.SetRegion(
            realmType == EnvironmentType.dev && !string.IsNullOrEmpty(custom) ? custom : GetIPDataTask.CountryCode
        );
        TaskComplete();
    }
}
