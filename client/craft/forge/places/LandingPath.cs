namespace Korvo.MiniGame;

using System.Numerics;
using Korvo.Engine;

/// <summary>The types of items that can use a landing path.</summary>
public enum LandingPointType
{
    None = 0,
    Any = 1,
    Assemble = 2,
    Special = 3,
    Sword = 4,
    Bar = 5,
}

/// <summary>A position for an item in a place, and the path on which the item moves there.</summary>
public sealed class LandingPath : Component
{
    const string Play = "play";

    [Authored]
    public LandingPointType Type;

    /// <summary>Whether the tongs release the item shortly before it has arrived.</summary>
    [Unused]
    public bool EarlyTongsHide;

    /// <summary>
    /// The number of items of the same type for which this position is used; 0 for any number. On the anvil, 100 is
    /// added to this number if an old item is melted.
    /// </summary>
    [Authored]
    public int SpecialIndex = 1;

    /// <summary>Played when the item has landed.</summary>
    [Authored("ending"), Optional]
    Animator _finalAnimation;

    /// <summary>The seconds to wait for the final animation, if there is one.</summary>
    [Authored]
    public float AfterLandingDelay;

    /// <summary>The item that is at this position or moving to it.</summary>
    public DraggedItem OccupiedBy { get; set; }

    /// <summary>The points of the path. The last one is the position itself.</summary>
    public LandingPoint[] Points { get; private set; } = [];

    public bool IsHaveAnimation => _finalAnimation;

    protected override void Created() => FillPoints();

    public void FillPoints() => Points = Object.GetComponentsInChildren<LandingPoint>();

    public void PlayAnimation() => _finalAnimation.SetTrigger(Play);
}

/// <summary>A point of a landing path.</summary>
public sealed class LandingPoint : Component
{
    /// <summary>Twice the seconds that the item needs to reach this point.</summary>
    [Authored]
    public float Duration = 0.5f;

    /// <summary>The easing of rotation and movement. By default, the path starts and ends slowly.</summary>
    [Authored]
    public Ease? RotateEase,
        TranslateEase;

    public Vector3 Position => Transform.Position;
    public Quaternion Rotation => Transform.Rotation;
    public Vector3 Scale => Transform.LocalScale;
}
