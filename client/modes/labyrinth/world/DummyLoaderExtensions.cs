namespace Korvo.Game.Labyrinth;

using Korvo.Engine;
using Korvo.Game.Controllers;

static class DummyLoaderExtensions
{
    /// <summary>Seconds after which a figure is shown, moves or not.</summary>
    const float Patience = 5;

    /// <summary>
    /// Runs the action as soon as the figure can move, at the latest when nobody should wait any longer.
    /// </summary>
    public static void WhenAnimated(this DummyLoader loader, Action action)
    {
        bool isDone = false;
        if (loader.DummyObject.Get<AnimatorControllerLoader>() is not { } moves)
        {
            action();
            return;
        }
        moves.Initialize();
        if (moves.IsAnimatorLoaded)
        {
            End();
        }
        else
        {
            moves.OnControllerLoaded += End;
            Clock.After(Patience, End, unscaled: true);
        }

        void End()
        {
            if (isDone)
                return;
            isDone = true;
            moves.OnControllerLoaded -= End;
            action();
        }
    }
}
