namespace Korvo.Engine;

using System.Numerics;

/// <summary>The position, rotation and scale of an object, and its place in the tree.</summary>
public class Transform : Component
{
    readonly List<Transform> _children = [];
    private protected Vector3 _localPosition;
    Quaternion _localRotation = Quaternion.Identity;
    Vector3 _localScale = Vector3.One;
    Matrix4x4 _localToWorld;
    Matrix4x4 _worldToLocal;
    bool _isLocalToWorldValid;
    bool _isWorldToLocalValid;
    bool _isWorldRoot;

    /// <summary>
    /// The scene of which this is a top-level object; null for an object with a parent. For any object, use
    /// <see cref="SceneObject.Scene"/>.
    /// </summary>
    internal Scene OwnScene;

    public Transform Parent { get; private set; }
    public ReadOnlyList<Transform> Children => new(_children);
    public int ChildCount => _children.Count;
    internal Transform Root => Parent == null ? this : Parent.Root;

    // ---- hierarchy ----

    /// <summary>The position among the children of the parent. Top-level objects cannot be reordered.</summary>
    public int SiblingIndex
    {
        get => Parent == null ? OwnScene?.GetRootIndex(Object) ?? 0 : Parent._children.IndexOf(this);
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
            MarkTreeChanged();
            MarkGraphicsChanged();
            Parent.MarkForLayout();
        }
    }

    /// <summary>Whether this transform is the other one, or is below it at any depth.</summary>
    public bool IsChildOf(Transform other) => this == other || Parent != null && Parent.IsChildOf(other);

    public void SetAsFirstSibling() => SiblingIndex = 0;

    public void SetAsLastSibling() => SiblingIndex = int.MaxValue;

    /// <summary>
    /// Moves the object below another one, or to the top level of the active scene. If <paramref name="keepWorld"/> is
    /// true, its position, rotation and scale in the world stay the same.
    /// </summary>
    public void SetParent(Transform parent, bool keepWorld = true)
    {
        bool isNew = Parent == null && OwnScene == null;
        if (parent == Parent && !isNew)
            return;

        for (var t = parent; t != null; t = t.Parent)
            if (t == this)
                throw new InvalidOperationException($"\"{Object.Name}\" cannot be moved below itself.");
        if (parent is { IsAlive: false })
            throw new InvalidOperationException($"\"{Object.Name}\" cannot be moved below a destroyed object.");

        Vector3 position = default;
        Vector3 scale = default;
        Quaternion rotation = default;
        if (keepWorld)
        {
            position = Position;
            rotation = Rotation;
            scale = LossyScale;
        }

        Parent?.MarkForLayout(); // The old parent. The new one is marked below.
        Detach();
        Parent = parent;
        if (parent == null)
            Scenes.SceneForNewObjects.AddRoot(Object);
        else
            parent._children.Add(this);
        MarkTreeChanged();
        OnParentChanged();
        MarkTransformChanged();

        if (keepWorld)
        {
            Vector3 parentScale = Space?.LossyScale ?? Vector3.One;
            LocalScale = new(
                DivideOrZero(scale.X, parentScale.X),
                DivideOrZero(scale.Y, parentScale.Y),
                DivideOrZero(scale.Z, parentScale.Z)
            );
            Rotation = rotation;
            Position = position;
        }
        Parent?.MarkForLayout();
        Lifecycle.UpdateActiveInHierarchy(Object);
    }

    static float DivideOrZero(float a, float b) => b == 0 ? 0 : a / b;

    internal void Detach()
    {
        if (Parent != null)
            Parent._children.Remove(this);
        else
            OwnScene?.RemoveRoot(Object);
        Parent = null;
    }

    private protected virtual void OnParentChanged() { }

    // ---- position, rotation and scale ----

    /// <summary>
    /// Makes this the root of a separate world, such as the models in a <see cref="ModelView"/>. From now on, the
    /// positions of its 3D children are positions in that world, so they no longer move with this transform.
    /// </summary>
    internal void MakeWorldRoot()
    {
        _isWorldRoot = true;
        foreach (var child in _children)
            child.MarkTransformChanged();
    }

    /// <summary>
    /// The transform that the local position, rotation and scale are relative to; null if they are relative to the
    /// world.
    /// </summary>
    Transform Space => Parent is { _isWorldRoot: true } && this is not RectTransform ? null : Parent;

    /// <summary>
    /// The root of the separate world that this transform is in; null for the world of the game. A transform without a
    /// <see cref="Space"/> is either directly below such a root, or has no parent at all.
    /// </summary>
    internal Transform WorldRoot => Space == null ? Parent : Space.WorldRoot;

    /// <summary>
    /// The time since the last frame, in seconds. The interface and separate worlds use unscaled time, because they
    /// continue while the game is paused or sped up.
    /// </summary>
    internal float DeltaTime => this is RectTransform || WorldRoot != null ? Clock.UnscaledDelta : Clock.Delta;

    [Authored("at")]
    public Vector3 LocalPosition
    {
        get
        {
            ResolvePlacement();
            return _localPosition;
        }
        set
        {
            if (LocalPosition != value)
                SetLocalPosition(value);
        }
    }

    /// <summary>Updates what depends on the parent's size: the position and the size of a rectangle.</summary>
    private protected virtual void ResolvePlacement() { }

    private protected virtual void SetLocalPosition(Vector3 value)
    {
        _localPosition = value;
        MarkTransformChanged();
    }

    public Quaternion LocalRotation
    {
        get => _localRotation;
        set
        {
            if (_localRotation == value)
                return;
            _localRotation = value;
            MarkTransformChanged();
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
            MarkTransformChanged();
        }
    }

    /// <summary>Degrees about x, y and z. The rotation about z is applied first, then x, then y.</summary>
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

    /// <summary>The matrix from this object's space to world space.</summary>
    public Matrix4x4 LocalToWorld
    {
        get
        {
            if (_isLocalToWorldValid)
                return _localToWorld;
            _localToWorld = Space == null ? LocalToSpace : LocalToSpace * Space.LocalToWorld;
            _isLocalToWorldValid = true;
            return _localToWorld;
        }
    }

    /// <summary>
    /// The inverse of <see cref="LocalToWorld"/>; all zero if a scale is 0. Cached, because the pointer needs it for
    /// every graphic in every frame.
    /// </summary>
    public Matrix4x4 WorldToLocal
    {
        get
        {
            if (_isWorldToLocalValid)
                return _worldToLocal;
            if (!Matrix4x4.Invert(LocalToWorld, out _worldToLocal))
                _worldToLocal = default;
            _isWorldToLocalValid = true;
            return _worldToLocal;
        }
    }

    /// <summary>The matrix to <see cref="Space"/>.</summary>
    Matrix4x4 LocalToSpace
    {
        get
        {
            var local = Matrix4x4.CreateScale(_localScale) * Matrix4x4.CreateFromQuaternion(_localRotation);
            local.Translation = LocalPosition;
            return local;
        }
    }

    /// <summary>
    /// The matrix from this object's space to another one, or to world space for null. If the other one is a parent,
    /// this works even while its scale is 0, as for windows that are opening.
    /// </summary>
    public Matrix4x4 GetMatrixTo(Transform space)
    {
        var matrix = Matrix4x4.Identity;
        for (var at = this; at != null; at = at.Space)
        {
            if (at == space)
                return matrix;
            matrix *= at.LocalToSpace;
        }
        if (space == null)
            return matrix;
        return matrix * space.WorldToLocal;
    }

    public Vector3 Position
    {
        get => LocalToWorld.Translation;
        set => LocalPosition = Space == null ? value : Space.ToLocal(value);
    }

    public Quaternion Rotation
    {
        get => Space == null ? _localRotation : Quaternion.Normalize(Space.Rotation * _localRotation);
        set => LocalRotation = Space == null ? value : Quaternion.Normalize(Quaternion.Inverse(Space.Rotation) * value);
    }

    /// <summary>
    /// The product of all scales from the root to this object. Not exact if a rotated object is below one with an
    /// uneven scale.
    /// </summary>
    public Vector3 LossyScale => Space == null ? _localScale : Space.LossyScale * _localScale;

    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);
    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

    /// <summary>The direction to the right when looking along <see cref="Forward"/>.</summary>
    public Vector3 Right => Vector3.Transform(-Vector3.UnitX, Rotation);

    public Vector3 ToWorld(Vector3 local) => Vector3.Transform(local, LocalToWorld);

    public Vector3 ToLocal(Vector3 world) => Vector3.Transform(world, WorldToLocal);

    public void LookAt(Vector3 point)
    {
        if (point != Position)
            Rotation = Angles.LookRotation(point - Position);
    }

    /// <summary>Rotates the object about its own axes.</summary>
    public void Rotate(Vector3 degrees) =>
        LocalRotation = Quaternion.Normalize(_localRotation * Angles.FromEuler(degrees));

    internal virtual void MarkTransformChanged()
    {
        // If the matrix is invalid, it was not read since the last change. Nor were those below, which depend on it and
        // are needed for drawing, so nothing below was drawn since then.
        if (_isLocalToWorldValid)
        {
            _isLocalToWorldValid = false;
            _isWorldToLocalValid = false;
            foreach (var child in _children)
                child.MarkTransformChanged();
        }
        Object?.Graphic?.MarkChanged();
    }

    // ---- notifications for the drawing of the interface, see Graphic.MarkChanged ----

    internal void MarkTreeChanged() => Canvas.MarkTreeChanged(this);

    internal void MarkGraphicsChanged()
    {
        Object.Graphic?.MarkChanged();
        foreach (var child in _children)
            child.MarkGraphicsChanged();
    }

    internal virtual void MarkForLayout() { }
}
