namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;

/// <summary>
/// Has the shaders of windows and figures compiled while the start goes on. Without a window, or without that content,
/// it only completes.
/// </summary>
public sealed class WarmupShadersTask(GameMessenger gameMessenger) : BaseTask(gameMessenger)
{
    const string Address = "ShaderVariants";

    public override void Start()
    {
        base.Start();
        if (Device.Platform == null)
            TaskComplete();
        else
            ResourceManager.Instance.Instantiate(Address, new(null)).OnLoadComplete += _ => TaskComplete();
    }
}
