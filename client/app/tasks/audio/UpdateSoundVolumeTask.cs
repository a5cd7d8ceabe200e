namespace Korvo.Tasks;

using Korvo.App;
using Korvo.Core;

/// <summary>Applies the player's volume settings, because the sounds are now loaded.</summary>
public sealed class UpdateSoundVolumeTask(GameMessenger gameMessenger, ClientSettingsController clientSettings)
    : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        clientSettings.ApplyAudioSettings();
        TaskComplete();
    }
}
