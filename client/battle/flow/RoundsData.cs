namespace Korvo.Battle;

using System.Numerics;
using Korvo.Battle.WorldSpace;
using Korvo.Const;
using Korvo.Engine;

/// <summary>
/// The settings of an arena for its rounds: the fields, their camera points and the timing of the first camera move.
/// </summary>
public sealed class RoundsData : Component
{
    const float ShadowMoveDelay = 0.6f;

    /// <summary>Seconds until the camera starts moving to the arena.</summary>
    [Authored]
    public float BattleStartTime = 1;

    /// <summary>Seconds that the camera needs to reach the arena.</summary>
    [Authored]
    public float TweenToFirstPrepare = 1;

    [Authored]
    public List<RoundData> Rounds = [];

    /// <summary>
    /// Moves the shadows to another field, halfway through the camera's move. Only one field can have shadows at a
    /// time.
    /// </summary>
    public void CastShadowsAround(Vector3 middle) =>
        Clock.After(
            ShadowMoveDelay,
            () =>
            {
                foreach (var light in SceneObject.FindActiveComponents<SceneLight>())
                    light.Lighting = light.Lighting with { Focus = middle };
            },
            this
        );
}

/// <summary>The field of a round, and the camera points for it.</summary>
public sealed class RoundData
{
    [Authored]
    public CameraPointType PointPrepare;

    [Authored]
    public CameraPointType PointBattle;

    /// <summary>Shows the whole field while the player places a hero or aims a spell.</summary>
    [Authored]
    public CameraPointType PointTakeGhost;

    /// <summary>Marks the centre of cell 0, 0.</summary>
    [Authored]
    public GridArenaCreator Grid;
}
