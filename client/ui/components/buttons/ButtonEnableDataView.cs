namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Lets a button be pressed while several things are true.</summary>
public sealed class ButtonEnableDataView : AbstractDataView
{
    [Authored("and")]
    List<DataObject> _additionalDataNameObjects = [];
    Button _button;

    protected override void Created()
    {
        _button = _button.OrNull() ?? Get<Button>();
        base.Created();
    }

    protected override void SetOutput(object obj)
    {
        if (obj is bool isOn)
            _button.Interactable =
                isOn && _additionalDataNameObjects.TrueForAll(data => GetObjectValue(GetData(data.Data)) is true);
    }
}
