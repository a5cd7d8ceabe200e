namespace Korvo.Battle.BattleUnit;

/// <summary>Converts the playback speed to game time.</summary>
public static class PlaybackPace
{
    extension(BattleEventsController playback)
    {
        /// <summary>The time between two steps in seconds of game time, not of real time.</summary>
        public float StepSeconds => playback.Time * playback.CurrentSpeed;
    }
}
