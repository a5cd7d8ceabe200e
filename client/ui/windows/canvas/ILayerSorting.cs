namespace Korvo.UI;

/// <summary>Decides at which depth something is drawn; nested canvases and effects follow it.</summary>
public interface ILayerSorting
{
    /// <summary>Whether the window has its final place.</summary>
    bool IsSynced { get; }
    int SortingLayerId { get; }
    int SortingOrderInLayer { get; }
    void SubscribeOnLayerChange(Action<ILayerSorting> action);
    void UnsubscribeOnLayerChange(Action<ILayerSorting> action);
    string GetObjectName();
}
