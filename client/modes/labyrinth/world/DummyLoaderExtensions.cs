namespace Korvo.Game.Labyrinth;

using Korvo.Engine;
using Korvo.Game.Controllers;

static class DummyLoaderExtensions
{
    /// <summary>Seconds after which a model is shown even if its animations have not been loaded.</summary>
    const float MaxWaitTime = 5;

    /// <summary>Runs the action when the model's animations are loaded, or <see cref="MaxWaitTime"/> is over.</summary>
    public static void RunWhenAnimated(this DummyLoader loader, Action action)
    {
        bool isDone = false;
        if (loader.DummyObject.GetComponent<AnimatorControllerLoader>() is not { } animations)
        {
            action();
            return;
        }

        animations.Initialize();
        if (animations.IsAnimatorLoaded)
        {
            End();
        }
        else
        {
            animations.OnControllerLoaded += End;
            Clock.After(MaxWaitTime, End, unscaled: true);
        }

        void End()
        {
            if (isDone)
                return;

            isDone = true;
            animations.OnControllerLoaded -= End;
            action();
        }
    }
}
