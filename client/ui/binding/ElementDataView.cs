namespace Korvo.UI;

/// <summary>Base class of the views that show the whole object of their list element. They need no data name.</summary>
public abstract class ElementDataView : AbstractDataView
{
    SubDataViewModel _subDataModel;

    string UpdateName => GetType().Name;

    [Unused]
    protected override bool IsDataFieldCanBeEmpty() => true;

    protected override void Created()
    {
        _subDataModel = Object.GetComponentInParent<SubDataViewModel>();
        _subDataModel.AddOnUpdate(UpdateName, ViewModelUpdated);
        base.Created(); // Shows the first value, for which the model must be known.
    }

    protected override void Destroyed()
    {
        _subDataModel?.RemoveOnUpdate(UpdateName, ViewModelUpdated);
        base.Destroyed();
    }

    protected override void UpdateData() => SetOutput(_subDataModel.Object);
}
