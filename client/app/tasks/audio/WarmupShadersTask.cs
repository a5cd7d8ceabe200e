namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;

/// <summary>Compiles the shaders for the UI and for characters in advance. Does nothing without a window.</summary>
public sealed class WarmupShadersTask(GameMessenger gameMessenger) : BaseTask(gameMessenger)
{
    const string Address = "ShaderVariants";

    public override void Start()
    {
        base.Start();
        bool hasWindow = Device.Platform != null;
        if (hasWindow)
            // The object destroys itself after it was drawn.
            ResourceManager.Instance.Instantiate(Address, new(parent: null)).OnLoadComplete += _ => TaskComplete();
        else
            TaskComplete();
    }
}
