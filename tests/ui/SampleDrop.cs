namespace Korvo.Tests.UI;

using System.Collections;
using Korvo.UI;

/// <summary>
/// Replaces the screen and the server in the sample for drags: moves a dropped element from its list to this one.
/// </summary>
public sealed class SampleDrop : AbstractDataView
{
    IList _things;

    protected override void SetOutput(object obj) => _things = (IList)obj;

    void Take(object thing)
    {
        var window = Object.GetComponentInParent<ContextDataViewModel>();
        foreach (var area in window.Object.GetComponentsInChildren<SampleDrop>())
            area._things.Remove(thing);
        _things.Add(thing);
        window.ExecuteUpdate();
    }
}
