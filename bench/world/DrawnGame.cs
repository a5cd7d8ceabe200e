namespace Korvo.Bench;

using Korvo.Const;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.UI;

/// <summary>Runs a game that draws every frame, for measurements. It starts like the real program.</summary>
static class DrawnGame
{
    /// <summary>Draws every frame and compiles the shaders, unlike <see cref="ClientServerPair"/> alone.</summary>
    public static Driver Start(ClientServerPair pair)
    {
        pair.ScreenCapture.RunWithDrawing(() =>
        {
            pair.StartGame();
            ResourceManager.Instance.Instantiate(ResourceConst.SHADER_VARIANTS_COLLECTION, new(parent: null));
            pair.Step(10);
        });
        return new Driver(pair).WaitForIdle();
    }

    /// <returns>Releases the pointer, which completes the tap.</returns>
    public static Action PrepareTap(Driver game, string target)
    {
        PlayerInput.MovePointer(Driver.GetScreenPoint(target));
        PlayerInput.PressPointer();
        game.Pair.Step();
        return () => PlayerInput.ReleasePointer();
    }

    /// <summary>Sends the message of a button that need not be on the screen.</summary>
    public static Action PrepareMessage(Driver game, string message) =>
        () => game.GetService<UIMessenger>().RaiseEvent(new UIMessage(message));
}
