namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Base class of the components that update whenever their list element or window updates its data.</summary>
public abstract class SubscribedToSubDataComponent : Component
{
    static int _idGenerator;

    [Optional]
    AbstractDataViewModel _subDataModel;
    int _id;

    string Registration => nameof(SubscribedToSubDataComponent) + _id;

    protected override void Created()
    {
        _subDataModel ??= Object.GetComponentInParent<AbstractDataViewModel>();
        _id = _idGenerator++; // Part of Registration.
        UpdateData();
        _subDataModel?.AddOnUpdate(Registration, UpdateData);
    }

    protected override void Destroyed() => _subDataModel?.RemoveOnUpdate(Registration, UpdateData);

    public virtual void UpdateData() { }
}
