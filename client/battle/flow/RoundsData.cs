namespace Korvo.Battle;

using System.Numerics;
using Korvo.Battle.WorldSpace;
using Korvo.Const;
using Korvo.Engine;

/// <summary>The settings of an arena for the rounds that are fought in it.</summary>
public sealed class RoundsData : Component
{
    const float HalfWayToNextField = 0.6f;

    /// <summary>Seconds until the camera starts moving to the arena.</summary>
    [Authored]
    public float BattleStartTime = 1;

    /// <summary>Seconds that the camera needs to reach the arena.</summary>
    [Authored]
    public float TweenToFirstPrepare = 1;

    [Authored]
    public List<RoundData> Rounds = [];

    /// <summary>
    /// Moves the shadows to the next field while the camera is on its way there. Shadows are drawn for one field at a
    /// time.
    /// </summary>
    public void CastShadowsAround(Vector3 middle) =>
        Clock.After(
            HalfWayToNextField,
            () =>
            {
                foreach (var light in SceneObject.FindAll<SceneLight>())
                    light.Mood = light.Mood with { Focus = middle };
            },
            this
        );
}

/// <summary>The field on which a round is fought, and the camera points from which it is seen.</summary>
public sealed class RoundData
{
    [Authored]
    public CameraPointType PointPrepare;

    [Authored]
    public CameraPointType PointBattle;

    [Authored]
    public CameraPointType PointTakeGhost;

    /// <summary>Stands in the middle of cell 0, 0.</summary>
    [Authored]
    public GridArenaCreator Grid;
}
