namespace Korvo.Engine;

using System.Numerics;

/// <summary>Where an object stands, and its place in the tree.</summary>
public class Transform : Component
{
    readonly List<Transform> _children = [];
    private protected Vector3 _localPosition;
    Quaternion _localRotation = Quaternion.Identity;
    Vector3 _localScale = Vector3.One;
    Matrix4x4 _world;
    Matrix4x4 _fromWorld;
    bool _worldIsKnown;
    bool _fromWorldIsKnown;
    bool _holdsWorld;
    internal Scene OwnScene;

    public Transform Parent { get; private set; }
    public ListView<Transform> Children => new(_children);
    public int ChildCount => _children.Count;
    internal Transform Root => Parent == null ? this : Parent.Root;

    // ---- place in the tree ----

    public int SiblingIndex
    {
        get => Parent == null ? OwnScene?.IndexOf(Object) ?? 0 : Parent._children.IndexOf(this);
        set
        {
            if (Parent == null)
                return;
            int from = SiblingIndex;
            int to = Math.Clamp(value, 0, Parent._children.Count - 1);
            if (from == to)
                return;
            Parent._children.RemoveAt(from);
            Parent._children.Insert(to, this);
            MarkOrder();
            MarkAppearance();
            Parent.MarkLayout();
        }
    }

    /// <summary>Whether it is the other one, or stands below it at any depth.</summary>
    public bool IsChildOf(Transform other) => this == other || Parent != null && Parent.IsChildOf(other);

    public void SetAsFirstSibling() => SiblingIndex = 0;

    public void SetAsLastSibling() => SiblingIndex = int.MaxValue;

    /// <summary>
    /// Hangs the object below another one, or at the top of the active scene. With <paramref name="keepWorld"/> it
    /// stays where it is seen.
    /// </summary>
    public void SetParent(Transform parent, bool keepWorld = true)
    {
        if (parent == Parent && (parent != null || OwnScene != null))
            return;
        for (var t = parent; t != null; t = t.Parent)
            if (t == this)
                throw new InvalidOperationException($"\"{Object.Name}\" cannot hang below itself.");
        if (parent is { IsAlive: false })
            throw new InvalidOperationException($"\"{Object.Name}\" cannot hang below a destroyed object.");

        Vector3 position = default;
        Vector3 scale = default;
        Quaternion rotation = default;
        if (keepWorld)
        {
            position = Position;
            rotation = Rotation;
            scale = LossyScale;
        }

        MarkOrder();
        Parent?.MarkLayout();
        Detach();
        Parent = parent;
        if (parent == null)
            Scenes.Current.Add(Object);
        else
            parent._children.Add(this);
        MarkOrder();
        ParentChanged();
        MarkMoved();

        if (keepWorld)
        {
            Vector3 above = Space?.LossyScale ?? Vector3.One;
            LocalScale = new(Divide(scale.X, above.X), Divide(scale.Y, above.Y), Divide(scale.Z, above.Z));
            Rotation = rotation;
            Position = position;
        }
        Parent?.MarkLayout();
        Lifecycle.RefreshActive(Object);
    }

    static float Divide(float a, float b) => b == 0 ? 0 : a / b;

    internal void Detach()
    {
        if (Parent != null)
            Parent._children.Remove(this);
        else
            OwnScene?.Remove(Object);
        Parent = null;
    }

    private protected virtual void ParentChanged() { }

    // ---- place in the world ----

    /// <summary>
    /// From now on its children without a rectangle stand in a world of their own, wherever it goes itself.
    /// </summary>
    internal void HoldWorld()
    {
        _holdsWorld = true;
        foreach (var child in _children)
            child.MarkMoved();
    }

    /// <summary>Whose space the local place counts in; null for that of the world.</summary>
    Transform Space => Parent is { _holdsWorld: true } && this is not RectTransform ? null : Parent;

    /// <summary>The holder of the world that it stands in; null for the one that the game plays in.</summary>
    internal Transform World => Space == null ? Parent : Parent.World;

    /// <summary>
    /// How much time has passed for it in this frame: windows go on while the game is paused or hurried.
    /// </summary>
    internal float Delta => this is RectTransform || World != null ? Clock.UnscaledDelta : Clock.Delta;

    [Authored("at")]
    public Vector3 LocalPosition
    {
        get
        {
            Resolve();
            return _localPosition;
        }
        set
        {
            if (LocalPosition != value)
                SetLocalPosition(value);
        }
    }

    /// <summary>Brings the local position up to date where it follows from something else.</summary>
    private protected virtual void Resolve() { }

    private protected virtual void SetLocalPosition(Vector3 value)
    {
        _localPosition = value;
        MarkMoved();
    }

    public Quaternion LocalRotation
    {
        get => _localRotation;
        set
        {
            if (_localRotation == value)
                return;
            _localRotation = value;
            MarkMoved();
        }
    }

    [Authored("scale")]
    public Vector3 LocalScale
    {
        get => _localScale;
        set
        {
            if (_localScale == value)
                return;
            _localScale = value;
            MarkMoved();
        }
    }

    /// <summary>Degrees about x, y and z: turned about z first, then x, then y.</summary>
    [Authored("turn")]
    public Vector3 LocalEuler
    {
        get => Angles.ToEuler(_localRotation);
        set => LocalRotation = Angles.FromEuler(value);
    }

    public Vector3 Euler
    {
        get => Angles.ToEuler(Rotation);
        set => Rotation = Angles.FromEuler(value);
    }

    /// <summary>From this object's space into the world's.</summary>
    public Matrix4x4 LocalToWorld
    {
        get
        {
            if (_worldIsKnown)
                return _world;
            _world = Space == null ? LocalToParent : LocalToParent * Parent.LocalToWorld;
            _worldIsKnown = true;
            return _world;
        }
    }

    /// <summary>
    /// All zero if the object is squeezed flat. It is kept, since the pointer asks it of every graphic in every frame.
    /// </summary>
    public Matrix4x4 WorldToLocal
    {
        get
        {
            if (_fromWorldIsKnown)
                return _fromWorld;
            if (!Matrix4x4.Invert(LocalToWorld, out _fromWorld))
                _fromWorld = default;
            _fromWorldIsKnown = true;
            return _fromWorld;
        }
    }

    Matrix4x4 LocalToParent
    {
        get
        {
            var local = Matrix4x4.CreateScale(_localScale) * Matrix4x4.CreateFromQuaternion(_localRotation);
            local.Translation = LocalPosition;
            return local;
        }
    }

    /// <summary>
    /// From this object's space into another's; null means the world's.
    /// To one above it there is a way even while that is squeezed flat, as windows are when they open.
    /// </summary>
    public Matrix4x4 LocalTo(Transform space)
    {
        var matrix = Matrix4x4.Identity;
        for (var at = this; at != null; at = at.Space)
        {
            if (at == space)
                return matrix;
            matrix *= at.LocalToParent;
        }
        if (space == null)
            return matrix;
        return matrix * space.WorldToLocal;
    }

    public Vector3 Position
    {
        get => LocalToWorld.Translation;
        set => LocalPosition = Space == null ? value : Parent.ToLocal(value);
    }

    public Quaternion Rotation
    {
        get => Space == null ? _localRotation : Quaternion.Normalize(Parent.Rotation * _localRotation);
        set =>
            LocalRotation = Space == null ? value : Quaternion.Normalize(Quaternion.Inverse(Parent.Rotation) * value);
    }

    /// <summary>
    /// The product of all scales down to here; exact unless a turned object hangs below an unevenly scaled one.
    /// </summary>
    public Vector3 LossyScale => Space == null ? _localScale : Parent.LossyScale * _localScale;

    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);
    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

    /// <summary>To the right as seen by somebody who looks along <see cref="Forward"/>.</summary>
    public Vector3 Right => Vector3.Transform(-Vector3.UnitX, Rotation);

    public Vector3 ToWorld(Vector3 local) => Vector3.Transform(local, LocalToWorld);

    public Vector3 ToLocal(Vector3 world) => Vector3.Transform(world, WorldToLocal);

    public void LookAt(Vector3 point)
    {
        if (point != Position)
            Rotation = Angles.Look(point - Position);
    }

    /// <summary>Turns about the object's own axes.</summary>
    public void Rotate(Vector3 degrees) =>
        LocalRotation = Quaternion.Normalize(_localRotation * Angles.FromEuler(degrees));

    internal virtual void MarkMoved()
    {
        if (_worldIsKnown)
        {
            _worldIsKnown = false;
            _fromWorldIsKnown = false;
            foreach (var child in _children)
                child.MarkMoved();
        }
        Object?.Graphic?.MarkChanged();
    }

    // ---- what the interface's drawing must hear of ----

    internal void MarkOrder() => Canvas.MarkOrder(this);

    internal void MarkAppearance()
    {
        Object.Graphic?.MarkChanged();
        foreach (var child in _children)
            child.MarkAppearance();
    }

    internal virtual void MarkLayout() { }
}
