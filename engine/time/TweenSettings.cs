namespace Korvo.Engine;

/// <summary>What can be said about a tween after it was made; each call returns it in its own type.</summary>
public static class TweenSettings
{
    extension<T>(T tween)
        where T : Tween
    {
        /// <summary>Lets it be killed by this name, alone or with others of the same name.</summary>
        public T WithId(string id)
        {
            tween.Id = id;
            return tween;
        }

        /// <summary>Lets it be killed by its owner, and ends it when the owner is destroyed.</summary>
        public T OwnedBy(object owner)
        {
            tween.Owner = owner;
            return tween;
        }

        /// <summary>Repeats it, from the start or, as a yoyo, back and forth. 0 times mean without end.</summary>
        public T Loop(int times = 0, bool yoyo = false)
        {
            tween.Loops = times;
            tween.IsYoyo = yoyo;
            return tween;
        }

        /// <summary>Goes on while the game is paused or sped up.</summary>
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

        /// <summary>Called when it reaches its end, also if it is killed with completion.</summary>
        public T OnComplete(Action action)
        {
            tween.Completed += action;
            return tween;
        }

        /// <summary>Called once when it is over, whether it reached its end or was killed.</summary>
        public T OnEnd(Action action)
        {
            tween.Ended += action;
            return tween;
        }
    }
}
