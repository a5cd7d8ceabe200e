namespace Korvo.Battle.BattleUnit;

/// <summary>The pace of the playback, as those see it who live in the game's time.</summary>
public static class PlaybackPace
{
    extension(BattleEventsController playback)
    {
        /// <summary>
        /// The playback waits in real seconds; at a higher speed, more of the game's seconds pass meanwhile.
        /// </summary>
        public float StepSeconds => playback.Time * playback.CurrentSpeed;
    }
}
