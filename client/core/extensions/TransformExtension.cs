/*
 * Empties a transform and returns it for chained calls.
 */
namespace Korvo.Extensions;

using Korvo.Engine;

[Unused]
public static class TransformExtension
{
    /// <summary>Destroys all direct children.</summary>
    public static T ClearChilds<T>(this T transform)
        where T : Transform
    {
        // The array is a snapshot, so destruction cannot disturb the loop.
        foreach (var child in transform.Children.ToArray())
            child.Object.Destroy();
        return transform;
    }
}
