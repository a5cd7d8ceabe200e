namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Is told whenever the data of the element or window that it stands in are read anew.</summary>
public abstract class SubscribedToSubDataComponent : Component
{
    static int _idGenerator;

    [Optional]
    AbstractDataViewModel _subDataModel;
    int _id;

    string Registration => nameof(SubscribedToSubDataComponent) + _id;

    protected override void Created()
    {
        _subDataModel ??= Object.GetUp<AbstractDataViewModel>();
        _id = _idGenerator++;
        UpdateData();
        _subDataModel?.AddOnUpdate(Registration, UpdateData);
    }

    protected override void Destroyed() => _subDataModel?.RemoveOnUpdate(Registration, UpdateData);

    public virtual void UpdateData() { }
}
