namespace Korvo.UI;

/// <summary>Base class of the views that show the whole object of their list element. They need no data name.</summary>
public abstract class ElementDataView : AbstractDataView
{
    SubDataViewModel _subDataModel;

    /// <summary>The name under which the view model lists this view.</summary>
    protected virtual string UpdateName => GetType().Name;

    [Unused]
    protected override bool IsDataFieldCanBeEmpty() => true;

    protected override void Created()
    {
        _subDataModel = Object.GetComponentInParent<SubDataViewModel>();
        _subDataModel.AddOnUpdate(UpdateName, ViewModelUpdated);
        base.Created(); // This may already show a value.
    }

    protected override void Destroyed()
    {
        _subDataModel?.RemoveOnUpdate(UpdateName, ViewModelUpdated);
        base.Destroyed();
    }

    protected override void UpdateData() => SetOutput(_subDataModel.Object);
}
