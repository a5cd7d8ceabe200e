namespace Korvo.Presentation;

using System.Numerics;
using Korvo.Engine;
using Korvo.Tools;
using Korvo.UI;

/// <summary>
/// The paths of flying icons. Distances are in the units of the interface's world, where the window is 10 units high.
/// </summary>
static class FlightPaths
{
    /// <summary>The number of different paths, which successive icons use in turn.</summary>
    public const int PathCount = 5;

    /// <summary>The only path without a movement to the side.</summary>
    const int StraightPath = 4;

    const float FadeTime = 0.1f;
    const float SpreadTime = 0.15f;
    const float ChainDelay = 0.025f;

    /// <summary>The distance that an icon must have from the edge of the window, so that it is not cut off.</summary>
    const float EdgeMargin = 0.7f;

    const float GatherHeight = 3;
    const float BadgeRise = 2;

    /// <summary>Half the size of the larger badge.</summary>
    static readonly Vector3 BadgeMargin = new(1.15f, 0.75f, 0);

    /// <summary>The upper right corner of the window.</summary>
    static Vector3 Corner => UiSpace.ToWorld(new(Device.Width, Device.Height));

    static float RandomValue => Random.Range(0f, 1f);

    public static CanvasGroup Fader(this UICarouselPoolMediator icon) => icon.Object.GetOrAddComponent<CanvasGroup>();

    /// <summary>
    /// Moves an icon from the start to the end, where it fades out. In a burst, the icon first appears beside the
    /// start.
    /// </summary>
    /// <param name="time">In seconds. The icons of a burst have times of their own.</param>
    /// <param name="onFading">Called when the icon starts to fade out; may be null.</param>
    public static Sequence CreateDirectFlight(
        UICarouselPoolMediator icon,
        Vector3 start,
        Vector3 end,
        float time,
        SpawnData spawn,
        Action onFading
    )
    {
        var options = spawn.StartPointData;
        var rect = icon.RectTransform;
        int path = spawn.Counter % PathCount;
        float delay = options.ChainSpawn ? ChainDelay * spawn.Counter : 0;
        float departure = 0;
        var flight = new Sequence();
        rect.Position = start;

        if (options.IsImprovedBurst)
        {
            time = 0.4f + 0.2f * RandomValue;
            departure = AddBurst(flight, icon, path, end, delay, time);
            path = StraightPath; // The icon has already moved aside.
        }
        else
        {
            AddSwerve(flight, rect, path, delay, time);
        }

        // Different easings on the two axes make the path a curve.
        var (easeX, easeY) = path switch
        {
            StraightPath => (Ease.InQuad, Ease.InQuad),
            0 or 2 => (Ease.Linear, Ease.InCubic),
            _ => (Ease.InCubic, Ease.Linear),
        };
        var distance = end - rect.Position; // A burst has moved the icon.
        flight
            .Insert(departure, MoveBy(rect, distance * Vector3.UnitX, time, easeX))
            .Insert(departure, MoveBy(rect, distance * Vector3.UnitY, time, easeY));
        if (options.ScaleToTargetSize)
            flight.Insert(departure, Tween.To(() => rect.Size, rect.SetSize, spawn.TargetSize, time));
        return flight.Insert(departure + time - FadeTime, icon.Fader().FadeTo(0, FadeTime).OnStart(onFading));
    }

    /// <summary>
    /// Lets the icon swerve to one side and back during its flight. In a chain, each icon swerves a little later than
    /// the one before, although all of them leave at once.
    /// </summary>
    static void AddSwerve(Sequence flight, Transform icon, int path, float delay, float time)
    {
        var aside = GetOffset(path, maxDistance: 0.75f, maxDistanceBelow: 1.125f);
        flight
            .Insert(delay, MoveBy(icon, aside, SpreadTime, Ease.OutQuad))
            .Insert(delay + SpreadTime, MoveBy(icon, -aside, time - SpreadTime, Ease.Linear));
    }

    /// <summary>Returns a random offset: in a different direction for each path, none for the straight one.</summary>
    static Vector3 GetOffset(int path, float maxDistance, float maxDistanceBelow)
    {
        if (path == StraightPath)
            return default;

        float x = path is 0 or 3 ? -maxDistance : maxDistance;
        float y = path is 0 or 1 ? -maxDistanceBelow : maxDistance;
        return new(x * RandomValue, y * RandomValue, 0);
    }

    /// <summary>Moves the icon beside the start at once. In the sequence, it appears and shakes.</summary>
    /// <returns>The time when the icon leaves. The nearer the icon is to the end, the earlier it leaves.</returns>
    static float AddBurst(Sequence flight, UICarouselPoolMediator icon, int path, Vector3 end, float delay, float time)
    {
        var rect = icon.RectTransform;
        var fader = icon.Fader();
        float distanceFromStart = Vector3.Distance(end, rect.Position);

        // The icon keeps the margin to the edge, unless it already starts outside of it.
        var limit = Vector3.Max(Corner - new Vector3(EdgeMargin, EdgeMargin, 0), Vector3.Abs(rect.Position));
        var aside = GetOffset(path, maxDistance: 1.875f, maxDistanceBelow: 1.875f);
        rect.Position = Vector3.Clamp(rect.Position + aside, -limit, limit);

        // Limits the ratio. Otherwise, the delay would be minutes for a flight over almost no distance.
        float ratio =
            distanceFromStart > 0 ? Math.Min(Vector3.Distance(end, rect.Position) / distanceFromStart, 1.5f) : 1;
        float timeToAppear = 0.1f * ratio;
        // Because of the power, even an icon that is only a little nearer to the end leaves much earlier.
        float timeBesideStart = 0.2f * MathF.Pow(ratio, 5) + 0.1f * RandomValue;

        rect.LocalScale = Vector3.Zero;
        fader.Alpha = 0;
        if (rect.ChildCount > 0)
        {
            var picture = rect.Children[0];
            float shakingTime = timeToAppear + timeBesideStart + time;
            flight.Insert(
                delay,
                Tween.Shake(
                    () => picture.LocalPosition,
                    at => picture.LocalPosition = at,
                    shakingTime,
                    strength: new(30), // Local positions are in the units of the interface, not of its world.
                    swings: 1,
                    randomness: 360,
                    fades: false
                )
            );
        }
        flight.InsertCallback(
            delay + timeToAppear,
            () =>
            {
                rect.LocalScale = Vector3.One;
                fader.Alpha = 1;
            }
        );
        return delay + timeToAppear + timeBesideStart;
    }

    static Motion MoveBy(Transform icon, Vector3 by, float time, Ease ease) =>
        Tween.AddOverTime(() => icon.Position, at => icon.Position = at, by, time, ease);

    /// <summary>Returns the position above the start where the icons gather, with room for the rising badge.</summary>
    public static Vector3 GetGatherPoint(Vector3 start)
    {
        var limit = Corner - BadgeMargin;
        float x = Math.Clamp(start.X, -limit.X, limit.X);
        float y = Math.Min(start.Y + GatherHeight, limit.Y - BadgeRise);
        return new(x, y, start.Z);
    }

    /// <summary>Lets a badge rise from the position where the icons gather, while it fades in and out.</summary>
    public static void AnimateBadge(UICarouselPoolMediator badge, Vector3 gatherPoint) =>
        new Sequence()
            .OwnedBy(badge)
            .Insert(0, badge.Fader().FadeTo(1, 0.25f, Ease.Linear))
            .Insert(0.25, badge.Fader().FadeTo(0, 0.25f, Ease.Linear))
            .Insert(0, badge.Transform.MoveTo(gatherPoint + BadgeRise * Vector3.UnitY, 0.5f, Ease.Linear));

    /// <param name="bend">How far the curve is to the left of the straight line in the middle.</param>
    /// <param name="progress">The position on the curve: 0 at the start, 1 at the target.</param>
    public static Vector3 GetPointOnArc(Vector3 start, Vector3 target, float bend, float progress)
    {
        var line = target - start;
        var left = new Vector3(-line.Y, line.X, 0);
        left = left.Length() > 0.00001f ? Vector3.Normalize(left) : default;
        return start
            + line * Math.Clamp(progress, 0, 1)
            + left * bend * Math.Clamp(MathF.Sin(MathF.PI * progress), 0, 1);
    }
}
