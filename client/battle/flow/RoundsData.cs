namespace Korvo.Battle;

using System.Numerics;
using Korvo.Battle.WorldSpace;
using Korvo.Const;
using Korvo.Engine;

/// <summary>What an arena says about the rounds that are fought in it.</summary>
public sealed class RoundsData : Component
{
    const float HalfWayToNextField = 0.6f;

    /// <summary>Seconds until the camera sets out for the arena.</summary>
    [Authored]
    public float BattleStartTime = 1;

    /// <summary>Seconds that the camera needs to get there.</summary>
    [Authored]
    public float TweenToFirstPrepare = 1;

    [Authored]
    public List<RoundData> Rounds = [];

    /// <summary>Shadows are drawn for one field at a time. They move on while the camera is between two.</summary>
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

/// <summary>Where one round is fought, and from where it is seen.</summary>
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
