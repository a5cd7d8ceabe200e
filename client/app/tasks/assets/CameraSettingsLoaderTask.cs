namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Settings;

/// <summary>
/// Starts to load the camera settings. Does not wait for them, because only the first scene needs them.
/// </summary>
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
        TaskComplete();
    }
}
