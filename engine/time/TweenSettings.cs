namespace Korvo.Engine;

/// <summary>Settings for a new tween. Each method returns the tween, so that calls can be chained.</summary>
public static class TweenSettings
{
    extension<T>(T tween)
        where T : Tween
    {
        /// <summary>Sets an id for <see cref="Tween.KillAll"/>. Several tweens can have the same one.</summary>
        public T WithId(string id)
        {
            tween.Id = id;
            return tween;
        }

        /// <summary>Ends the tween when its owner is destroyed. The tween can also be killed by its owner.</summary>
        public T OwnedBy(object owner)
        {
            tween.Owner = owner;
            return tween;
        }

        /// <summary>Repeats the tween, from the start or, as a yoyo, back and forth. 0 means endlessly.</summary>
        public T Loop(int times = 0, bool yoyo = false)
        {
            tween.Loops = times;
            tween.IsYoyo = yoyo;
            return tween;
        }

        /// <summary>Ignores <see cref="Clock.TimeScale"/>, so that the tween also runs in a pause.</summary>
        public T Unscaled()
        {
            tween.IsUnscaled = true;
            return tween;
        }

        public T OnStart(Action action)
        {
            tween.Started += action;
            return tween;
        }

        public T OnUpdate(Action action)
        {
            tween.Updated += action;
            return tween;
        }

        /// <summary>Called when the tween reaches its end, also if it is killed with completion.</summary>
        public T OnComplete(Action action)
        {
            tween.Completed += action;
            return tween;
        }

        /// <summary>Called once when the tween is over, whether it has reached its end or was killed.</summary>
        public T OnEnd(Action action)
        {
            tween.Ended += action;
            return tween;
        }
    }
}
