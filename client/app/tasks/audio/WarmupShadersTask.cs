namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Core.Signals;
using Korvo.Engine;

/// <summary>
/// Has the shaders of windows and figures compiled while the start goes on. That keeps the main thread busy for half a
/// second, so it begins when the first request has gone to the server and there is nothing to do but wait. Without a
/// window the task only completes.
/// </summary>
public sealed class WarmupShadersTask(GameMessenger gameMessenger) : BaseTask(gameMessenger)
{
    const string Address = "ShaderVariants";
    readonly GameMessenger _gameMessenger = gameMessenger;

    public override void Start()
    {
        base.Start();
        if (Device.Platform != null)
            _gameMessenger.Subscribe<RequestToServerSignal>(Compile);
        TaskComplete();
    }

    void Compile(RequestToServerSignal signal)
    {
        _gameMessenger.Unsubscribe<RequestToServerSignal>(Compile);
        ResourceManager.Instance.Instantiate(Address, new(null));
    }
}
