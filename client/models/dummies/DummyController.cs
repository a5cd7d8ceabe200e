namespace Korvo.Game.Controllers;

using System.Numerics;
using Korvo.Core;
using Korvo.Engine;

/// <summary>The root object of a character in a certain view. Models are loaded into it and removed again.</summary>
/// <remarks>
/// The life of a model:
/// <code>
/// DummyLoader       Loads a body, and attaches all other parts to its bones.
/// SetChildModel     Moves the bones and the mesh from the root of the body into this object.
/// IsModelLoaded     Becomes true. AnimatorControllerLoader then loads the animations.
/// ClearChildModel   Removes everything, and IsModelLoaded becomes false.
/// </code>
/// </remarks>
public class DummyController : Component
{
    /// <summary>Shown while no model is loaded; may be null.</summary>
    [Unused, Optional]
    protected SceneObject _dummyObject;

    [Authored]
    protected ParentModelData _parentModelData;

    readonly List<SceneObject> _childObjects = [];
    readonly List<Renderer> _bodyRenderers = [];
    readonly List<ChildModelData> _childsModelData = [];
    DummyLoader _modelLoader;

    public SpecialReactiveProperty<bool> IsModelLoaded { get; } = new();
    public string AnimatorOverrideName => _modelLoader?.AnimatorOverrideName;
    public Renderer[] BodyParts => [.. _bodyRenderers];

    /// <summary>
    /// Moves a loaded model into this object. Call <see cref="ClearChildModel"/> before the next one.
    /// </summary>
    public virtual void SetChildModel(DummyLoader loader)
    {
        _modelLoader = loader;
        var model = loader.ModelObject;

        // The components of this object take over the data from those of the model, such as its bind points.
        foreach (var component in model.Components)
        {
            if (component is IRetargetComponent)
                (Object.GetComponent(component.GetType()) as IRetargetComponent)?.Retarget(component);
        }

        // Starts at the end, because each child leaves the model when it is moved.
        for (int i = model.Transform.ChildCount - 1; i >= 0; i--)
        {
            var child = model.Transform.Children[i].Object;
            child.Transform.SetParent(Transform, keepWorld: false);
            _childObjects.Add(child);
            child.GetComponentsInChildren(_bodyRenderers, includeInactive: false);
            child.GetComponentsInChildren(_childsModelData);
        }

        model.Transform.SetParent(Transform, keepWorld: false); // Empty now, except for its components.
        _dummyObject?.SetActive(false);
        IsModelLoaded.Value = true;
    }

    /// <summary>Removes the model and its bind points.</summary>
    public void ClearChildModel()
    {
        _modelLoader?.ReleaseModel(); // Destroys the parts and the empty root of the body, but not its former children.
        _modelLoader = null;
        _parentModelData?.BindPoints = [];
        _dummyObject?.SetActive(true);
        _bodyRenderers.Clear();
        _childsModelData.Clear();
        IsModelLoaded.Value = false;
        for (int i = _childObjects.Count - 1; i >= 0; i--)
            _childObjects[i].Destroy();
        _childObjects.Clear();
    }

    /// <summary>
    /// Moves parts to their alternative bind points. For animation events, with which a character puts weapons away.
    /// </summary>
    [Unused]
    public void UpdateToAltPoint()
    {
        foreach (var part in PartsWithAltBindPoint)
        {
            var scale = part.Transform.LocalScale;
            if (MoveTo(part.Transform, part.altBindPoint))
            {
                part.Transform.LocalRotation = Quaternion.Identity;
                part.Transform.LocalScale = scale;
            }
        }
    }

    [Unused]
    public void UpdateToMainPoint()
    {
        foreach (var part in PartsWithAltBindPoint)
            if (MoveTo(part.Transform, part.bindPoint))
                part.Transform.Rotation = Quaternion.Identity;
    }

    [Unused]
    IEnumerable<ChildModelData> PartsWithAltBindPoint =>
        _childsModelData.Where(part => !string.IsNullOrEmpty(part.altBindPoint));

    bool MoveTo(Transform part, string pointName)
    {
        if (_parentModelData.GetPoint(pointName) is not { } point)
            return false;
        part.SetParent(point);
        part.LocalPosition = Vector3.Zero;
        return true;
    }

    /// <summary>The first part in each hand, and the shield.</summary>
    protected IEnumerable<ChildModelData> HeldParts =>
        new[] { BindPointNames.RightHandWeapon, BindPointNames.LeftHandWeapon, BindPointNames.Shield }
            .Select(name =>
                _parentModelData
                    .GetPoint(name, canBeEmpty: true)
                    ?.Object.GetComponentInChildren<ChildModelData>(includeInactive: false)
            )
            .Where(part => part != null);
}
