namespace Korvo.UI;

/// <summary>Determines the depth of a window or canvas. Nested canvases and effects follow it.</summary>
public interface ILayerSorting
{
    /// <summary>Whether the depth is set.</summary>
    [Unused]
    bool IsSynced { get; }

    [Unused]
    int SortingLayerId { get; }

    [Unused]
    int SortingOrderInLayer { get; }

    [Unused]
    void SubscribeOnLayerChange(Action<ILayerSorting> action);

    [Unused]
    void UnsubscribeOnLayerChange(Action<ILayerSorting> action);

    [Unused]
    string GetObjectName();
}
