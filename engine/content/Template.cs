namespace Korvo.Engine;

/// <summary>What objects are made from. Whoever loads templates gives its own kind; code can be one too.</summary>
public abstract class Template
{
    /// <summary>
    /// Makes the objects as authored, below the parent or, without one, at the top of the active scene.
    /// </summary>
    protected internal abstract SceneObject Build(Transform parent);

    /// <summary>Makes all objects of a scene; what is made here belongs to it.</summary>
    protected internal virtual void BuildScene() => Build(null);

    /// <summary>Makes an instance at once. Its components are created when everything stands in its place.</summary>
    public SceneObject Instantiate(InstantiationParameters parameters)
    {
        Lifecycle.Hold();
        try
        {
            var instance = Build(parameters.KeepsWorldPlace ? null : parameters.Parent);
            instance.Container = parameters.Container;
            if (parameters.KeepsWorldPlace)
                instance.Transform.SetParent(parameters.Parent);
            if (parameters.Position is { } position)
                instance.Transform.Position = position;
            if (parameters.Rotation is { } rotation)
                instance.Transform.Rotation = rotation;
            return instance;
        }
        finally
        {
            Lifecycle.Release();
        }
    }
}
