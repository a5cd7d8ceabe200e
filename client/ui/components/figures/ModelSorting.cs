namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Sets the drawing order of a 3D model among the images of its window.</summary>
static class ModelSorting
{
    public static void Apply(SceneObject model, Component view, int order)
    {
        int layer = view.Object.GetComponentInParent<Canvas>()?.SortingLayer ?? 0;
        foreach (var renderer in model.GetComponentsInChildren<Renderer>())
        {
            renderer.SortingLayer = layer;
            renderer.SortingOrder = order;
        }
    }
}
