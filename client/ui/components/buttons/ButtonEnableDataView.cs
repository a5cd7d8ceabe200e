/*
 * Sets the button's interactable state from the view's own value and the extra data names, which
 * are read again at each output.
 */
namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Enables a button while several values are all true.</summary>
public sealed class ButtonEnableDataView : AbstractDataView
{
    [Authored("and")]
    List<DataObject> _additionalDataNameObjects = [];
    Button _button;

    protected override void Created()
    {
        _button = _button.OrNull() ?? GetComponent<Button>();
        base.Created();
    }

    protected override void SetOutput(object obj)
    {
        // A value that is not a bool leaves the button unchanged. With an empty list, isOn alone
        // decides.
        if (obj is bool isOn)
            _button.Interactable = isOn && _additionalDataNameObjects.TrueForAll(IsTrue);
    }

    bool IsTrue(DataObject dataName)
    {
        object valueOrProperty = GetData(dataName.Data);
        // A null or non-bool result counts as false and so disables the button.
        return GetObjectValue(valueOrProperty) is true;
    }
}
