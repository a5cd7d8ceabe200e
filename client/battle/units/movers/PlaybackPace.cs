namespace Korvo.Battle.BattleUnit;

/// <summary>Converts the playback speed to game time.</summary>
public static class PlaybackPace
{
    extension(BattleEventsController playback)
    {
        /// <summary>The length of a step in seconds of game time, which is faster at a higher speed.</summary>
        public float StepSeconds => playback.Time * playback.CurrentSpeed;
    }
}
