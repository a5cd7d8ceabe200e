namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Settings;

/// <summary>Loads the camera settings in the background.</summary>
public sealed class CameraSettingsLoaderTask(
    GameMessenger gameMessenger,
    SpecialReactiveProperty<CameraSettings> holder
) : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        ResourceManager.Instance.Load<CameraSettings>("CameraSettings").OnLoadComplete += task =>
            holder.Value = task.Handle.Result;
        TaskComplete(); // Does not wait for the settings, because only building and hero screens need them.
    }
}
