namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Gives a model inside a window its turn among the window's pictures.</summary>
static class ModelSorting
{
    public static void Apply(SceneObject model, Component view, int order)
    {
        int layer = view.Object.GetUp<Canvas>()?.SortingLayer ?? 0;
        foreach (var renderer in model.GetDown<Renderer>())
        {
            renderer.SortingLayer = layer;
            renderer.SortingOrder = order;
        }
    }
}
