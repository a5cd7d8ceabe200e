namespace Korvo.Bench;

using Korvo.Const;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.UI;

/// <summary>A pair that is measured with its drawing has to start as the program does.</summary>
static class Watched
{
    /// <summary>Every frame is drawn, and the shaders are rehearsed, which a pair otherwise leaves out.</summary>
    public static Driver Start(ClientServerPair pair)
    {
        pair.ScreenCapture.DrawWhile(() =>
        {
            pair.StartGame();
            ResourceManager.Instance.Instantiate(ResourceConst.SHADER_VARIANTS_COLLECTION, new(null));
            pair.Step(10);
        });
        return new Driver(pair).WaitForIdle();
    }

    /// <returns>The lifting of the finger.</returns>
    public static Action Press(Driver game, string what)
    {
        Device.MovePointer(Driver.GetPoint(what));
        Device.PressPointer();
        game.Pair.Step();
        return () => Device.ReleasePointer();
    }

    /// <summary>The message of a button that is not at hand.</summary>
    public static Action Send(Driver game, string message) =>
        () => game.Get<UIMessenger>().RaiseEvent(new UIMessage(message));
}
