/*
 * Turns the value of the data name into the message that a CacheItemDataView raises after a click,
 * so each data update replaces the previous message.
 */
namespace Korvo.UI;

using System.Globalization;
using Korvo.Const;
using Korvo.Engine;

/// <summary>Reads from the data which message is raised after the player selects an element.</summary>
[Unused]
public sealed class CacheItemChangerDataView : AbstractDataView
{
    CacheItemDataView _cacheItem;

    [RefersTo(RefersToAttribute.Message)]
    string _eventName;

    protected override void UpdateData()
    {
        base.UpdateData();
        // Without a value, the message set earlier stays in force.
        if (DataName == "" || GetData(DataName) is not { } value)
            return;

        string text = DataSubscriptions.GetText(value, CultureInfo.InvariantCulture);
        _cacheItem.SetGameEvent(string.IsNullOrEmpty(_eventName) ? text : _eventName + UIEvents.EVENT_SEPARATOR + text);
    }

    protected override void SetOutput(object obj) { }
}
