namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Settings;

/// <summary>Nobody waits for the cameras' settings: they are there when the first scene needs them.</summary>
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
