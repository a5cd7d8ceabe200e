namespace Korvo.Extensions;

using Korvo.Engine;

/// <summary>Operations on a place in the scene tree.</summary>
[Unused]
public static class TransformExtension
{
    /// <summary>Destroys every object directly below.</summary>
    public static T ClearChilds<T>(this T transform)
        where T : Transform
    {
        foreach (var child in transform.Children.ToArray())
            child.Object.Destroy();
        return transform;
    }
}
