namespace Korvo.Engine;

using System.Numerics;
using System.Reflection;

/// <summary>
/// Applies the tracks of a clip to the objects below an object. A track without a matching object or member is reported
/// once and ignored.
/// </summary>
sealed class TrackTarget
{
    readonly record struct Bound(Track Track, SceneObject Object, Action<Vector4> Set, bool IsSwitch);

    readonly Clip _clip;
    readonly List<Bound> _bound = [];

    public TrackTarget(Clip clip, SceneObject root)
    {
        _clip = clip;
        foreach (var track in clip.Tracks)
        {
            var o = track.Node == "this" || track.Node == root.Name ? root : root.FindBelow(track.Node);
            if (o != null && SetterOf(o, track.Member, out bool isSwitch) is { } set)
                _bound.Add(new(track, o, set, isSwitch));
            else
                Faults.Missing($"The clip \"{clip}\" finds no {track.Node}.{track.Member} below \"{root.Name}\".");
        }
    }

    public void Apply(float time, Animator floats = null)
    {
        time = _clip.Within(time);
        foreach (var (track, o, set, isSwitch) in _bound)
            if (o)
                set(track.At(time, isSwitch, floats));
    }

    /// <summary>
    /// Finds what a track changes: a member, by its name in templates, or else a morph or a property of the materials.
    /// </summary>
    static Action<Vector4> SetterOf(SceneObject o, string name, out bool isSwitch)
    {
        isSwitch = name == "active";
        if (isSwitch)
            return v => o.SetActive(v.X != 0);
        if (name == "alpha" && o.Rect != null)
            o.GetOrAdd<CanvasGroup>();
        foreach (var component in o.Components.Append(o.Transform))
        {
            if (
                AuthoredMembers.Of(component.GetType()).Find(name) is not { } member
                || SetterOf(component, member) is not { } set
            )
                continue;
            isSwitch = member.Type == typeof(bool);
            return set;
        }
        if (o.Get<MeshRenderer>() is { Mesh: not null } morphed && morphed.Mesh.MorphIndex(name) is >= 0 and var morph)
            return v => morphed.SetMorph(morph, v.X);

        string property = name switch
        {
            "alpha" => "_Alpha",
            "color" => "_BaseColor",
            ['_', ..] => name,
            _ => null,
        };
        var renderers = o.GetDown<Renderer>();
        if (property == null || renderers.Length == 0)
            return null;
        return v =>
        {
            foreach (var renderer in renderers)
                renderer.Material?.SetVector(property, v);
        };
    }

    static Action<Vector4> SetterOf(Component owner, AuthoredMember member) =>
        Setter(owner, member, v => v.X)
        ?? Setter(owner, member, v => (int)MathF.Round(v.X))
        ?? Setter(owner, member, v => v.X != 0)
        ?? Setter(owner, member, v => v.AsVector2())
        ?? Setter(owner, member, v => v.AsVector3())
        ?? Setter(owner, member, v => new Color(v.X, v.Y, v.Z, v.W));

    /// <summary>Null if the member is of another type.</summary>
    static Action<Vector4> Setter<T>(Component owner, AuthoredMember member, Func<Vector4, T> convert)
    {
        if (member.Type != typeof(T))
            return null;
        var set = member.Info is PropertyInfo property
            ? property.SetMethod.CreateDelegate<Action<T>>(owner)
            : value => member.Set(owner, value);
        return v => set(convert(v));
    }
}
