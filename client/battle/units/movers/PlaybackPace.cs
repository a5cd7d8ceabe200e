namespace Korvo.Battle.BattleUnit;

/// <summary>The pace of the playback, in game time.</summary>
public static class PlaybackPace
{
    extension(BattleEventsController playback)
    {
        /// <summary>
        /// The length of a step in seconds of game time. The playback waits in real time, in which more game time
        /// passes at a higher speed.
        /// </summary>
        public float StepSeconds => playback.Time * playback.CurrentSpeed;
    }
}
