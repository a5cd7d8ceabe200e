namespace Korvo.Tasks;

using Korvo.App;
using Korvo.Core;

/// <summary>Sets the volumes that the player has chosen, now that there is something to hear.</summary>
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
