namespace Korvo.Engine;

/// <summary>Creates scene objects, such as a window. Most templates are files, but code can define them too.</summary>
public abstract class Template
{
    /// <summary>Creates the objects below the parent or, without one, at the root of the current scene.</summary>
    protected internal abstract SceneObject Build(Transform parent);

    /// <summary>Creates all objects of the scene that is being loaded.</summary>
    protected internal virtual void BuildScene() => Build(parent: null);

    /// <summary>Creates an instance at once. Its components are initialised when all objects are in place.</summary>
    public SceneObject Instantiate(InstantiationParameters parameters)
    {
        Lifecycle.BeginBatch();
        try
        {
            // Without a parent, the position from the template is relative to the world. SetParent then keeps it there.
            var instance = Build(parameters.UsesWorldSpace ? null : parameters.Parent);
            instance.Container = parameters.Container;
            if (parameters.UsesWorldSpace)
                instance.Transform.SetParent(parameters.Parent);
            if (parameters.Position is { } position)
                instance.Transform.Position = position;
            if (parameters.Rotation is { } rotation)
                instance.Transform.Rotation = rotation;
            return instance;
        }
        finally
        {
            Lifecycle.EndBatch();
        }
    }
}
