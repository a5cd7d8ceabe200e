namespace Korvo.UI;

/// <summary>Decides at which depth something is drawn; nested canvases and effects follow it.</summary>
public interface ILayerSorting
{
    /// <summary>Whether the window has its final place.</summary>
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
