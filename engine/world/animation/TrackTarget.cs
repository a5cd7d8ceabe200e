namespace Korvo.Engine;

using System.Numerics;
using System.Reflection;

/// <summary>
/// Applies the tracks of a clip to the objects below an object. In the interface, adds the components that make objects
/// transparent. A track without a matching object or member is reported once and ignored.
/// </summary>
sealed class TrackTarget
{
    readonly record struct BoundTrack(Track Track, SceneObject Object, Action<Vector4> Set, bool IsBool);

    readonly AnimationClip _clip;
    readonly List<BoundTrack> _boundTracks = [];

    public TrackTarget(AnimationClip clip, SceneObject root)
    {
        _clip = clip;
        foreach (var track in clip.Tracks)
        {
            var o = track.Node == "this" || track.Node == root.Name ? root : root.FindDescendant(track.Node);
            if (track.Member == "alpha" && o?.Rect != null)
                o.GetOrAddComponent<CanvasGroup>(); // In the interface, this component has the opacity.

            if (o != null && FindSetter(o, track.Member, out bool isBool) is { } set)
                _boundTracks.Add(new(track, o, set, isBool));
            else
                Faults.ReportMissing(
                    $"There is no {track.Node}.{track.Member} below \"{root.Name}\" for the clip \"{clip}\"."
                );
        }
    }

    public void Apply(float time, Animator animator = null)
    {
        time = _clip.WrapTime(time);
        foreach (var (track, animatedObject, set, isBool) in _boundTracks)
            if (animatedObject) // It may have been destroyed.
                set(track.Evaluate(time, isBool, animator));
    }

    /// <summary>
    /// Finds what a track changes: a member, by its name in templates, or else a morph or a property of the materials.
    /// </summary>
    static Action<Vector4> FindSetter(SceneObject o, string name, out bool isBool)
    {
        isBool = name == "active";
        if (isBool)
            return v => o.SetActive(v.X != 0);
        return FindMemberSetter(o, name, out isBool) ?? FindMorphSetter(o, name) ?? FindMaterialSetter(o, name);
    }

    static Action<Vector4> FindMemberSetter(SceneObject o, string name, out bool isBool)
    {
        isBool = false;
        foreach (var component in o.Components.Append(o.Transform))
        {
            var member = AuthoredMembers.GetForType(component.GetType()).FindMember(name);
            var set = member == null ? null : CreateSetterForType(component, member);
            if (set == null)
                continue;
            isBool = member.Type == typeof(bool);
            return set;
        }
        return null;
    }

    static Action<Vector4> FindMorphSetter(SceneObject o, string name)
    {
        var renderer = o.GetComponent<MeshRenderer>();
        int index = renderer?.Mesh?.FindMorphIndex(name) ?? -1;
        return index < 0 ? null : v => renderer.SetMorphWeight(index, v.X);
    }

    static Action<Vector4> FindMaterialSetter(SceneObject o, string name)
    {
        string property = name switch
        {
            "alpha" => "_Alpha",
            "color" => "_BaseColor",
            ['_', ..] => name,
            _ => null,
        };
        var renderers = o.GetComponentsInChildren<Renderer>();
        if (property == null || renderers.Length == 0)
            return null;
        return v =>
        {
            foreach (var renderer in renderers) // Has no effect on destroyed ones.
                renderer.Material?.SetVector(property, v);
        };
    }

    /// <summary>Null if a track cannot change members of this type.</summary>
    static Action<Vector4> CreateSetterForType(Component owner, AuthoredMember member) =>
        CreateSetter(owner, member, v => v.X)
        ?? CreateSetter(owner, member, v => (int)MathF.Round(v.X))
        ?? CreateSetter(owner, member, v => v.X != 0)
        ?? CreateSetter(owner, member, v => v.AsVector2())
        ?? CreateSetter(owner, member, v => v.AsVector3())
        ?? CreateSetter(owner, member, v => new Color(v.X, v.Y, v.Z, v.W));

    /// <summary>Null if the member is of another type.</summary>
    static Action<Vector4> CreateSetter<T>(Component owner, AuthoredMember member, Func<Vector4, T> convert)
    {
        if (member.Type != typeof(T))
            return null;
        // A delegate is faster than reflection, but only possible for a property.
        var set = member.Info is PropertyInfo property
            ? property.SetMethod.CreateDelegate<Action<T>>(owner)
            : value => member.SetValue(owner, value);
        return v => set(convert(v));
    }
}
