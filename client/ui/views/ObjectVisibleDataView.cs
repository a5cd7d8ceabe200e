/*
 * Turns a parsed rule into a repeated test of two values, and applies the outcome to an object, a
 * button or a pair of actions. SetBinding parses the rule, and Created settles what it acts on.
 * Each UpdateData then drops the old subscriptions and runs UpdateRule, which stores both values
 * at the rule's index in sourceValues and compareValues and subscribes to their changes. Such a
 * change goes through EvaluateRule, which compares the stored pair. Tests for null skip the stored
 * pair and go straight to SetState.
 */
namespace Korvo.UI;

using System.Globalization;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Logging;

/// <summary>
/// Shows or hides objects, enables or disables buttons, or runs actions. This depends on rules that compare values in
/// the data.
/// </summary>
[Binds(typeof(SceneObject), "active")]
[Binds(typeof(Selectable), nameof(Selectable.Interactable), FlagMember = nameof(_switchesButton))]
[Binds(typeof(StyledGraphic), nameof(StyledGraphic.IsChosen), FlagMember = nameof(_choosesGraphic))]
public sealed class ObjectVisibleDataView : AbstractDataView
{
    DataObject updateOnDataObjectChange;
    ObjectVisibleSettings[] objects = [];
    CompositeDisposable _compositeDisposable = new();

    /// <summary>For each rule, the two values that are compared.</summary>
    readonly List<object> sourceValues = [];
    /// <summary>
    /// An entry stays between updates, so that a change on one side can be compared with the last
    /// known value of the other. Both lists are indexed like objects and grow together.
    /// </summary>
    readonly List<object> compareValues = [];

    [Unused]
    bool _switchesButton;

    [Unused]
    bool _choosesGraphic;

    protected override void SetBinding(string dataName, string option)
    {
        // Joins the two parts, for example "Count" and "> 5" to "Count > 5". Trim removes the
        // space that an empty option leaves, and a lone "IsOpen" becomes a comparison with "True".
        // Parse throws a FormatException if the text is not a rule.
        objects = [ObjectVisibleSettings.Parse($"{dataName} {option}".Trim())];
        updateOnDataObjectChange = objects[0].DataObject;

        // UpdateRule only sets the value to compare with if there is a source value. Without this, the rule
        // "@Letter.IsNew" would be true while there is no letter, because it would compare null with null.
        sourceValues.Add(null);
        compareValues.Add(objects[0].Value);
    }

    protected override void Created()
    {
        foreach (var rule in objects)
        {
            if (_switchesButton)
                SetAction(rule, on => GetComponent<Selectable>().Interactable = on);
            if (_choosesGraphic)
                SetAction(rule, on => GetComponent<StyledGraphic>().IsChosen = on);
            // Unless it calls an action, a rule without an object would have no effect, so it
            // falls back to the view's own object.
            rule.Object = rule.Object.OrNull() ?? Object;
        }
        base.Created();
    }

    /// <summary>Makes the rule call an action, instead of showing or hiding its object.</summary>
    static void SetAction(ObjectVisibleSettings rule, Action<bool> set)
    {
        // ChangeButtonInteractable is not enough: such a rule hides the button if it compares a value with null.
        rule.TypeAction = ObjectVisibleSettings.ActionType.CallAction;
        rule.PositiveAction = new();
        rule.PositiveAction.Add(() => set(true));
        rule.NegativeAction = new();
        rule.NegativeAction.Add(() => set(false));
    }

    protected override void InitViewModel()
    {
        if (_viewModel && updateOnDataObjectChange != null)
            _viewModel.AddOnUpdate(updateOnDataObjectChange.Data, ViewModelUpdated);
        base.InitViewModel();
    }

    protected override void Destroyed()
    {
        base.Destroyed();
        if (updateOnDataObjectChange != null)
            _viewModel?.RemoveOnUpdate(updateOnDataObjectChange.Data, ViewModelUpdated);
        _compositeDisposable.Dispose();
    }

    [Unused]
    protected override bool IsDataFieldCanBeEmpty() => true;

    public override List<string> GetUsedDataNames()
    {
        var names = new List<string>();
        foreach (var rule in objects)
        {
            if (rule.DataObject is { Data: not (null or "") } source)
                names.Add(source.Data);

            bool comparesWithData = rule.DataCompareType == ObjectVisibleSettings.CompareType.ByDataNameFromModel;
            if (comparesWithData && rule.CompareDataObject is { Data: not (null or "") } other)
                names.Add(other.Data);
        }
        return names;
    }

    protected override void SetOutput(object obj) { }

    protected override void UpdateData()
    {
        // Must run before the rules subscribe again. Otherwise each update would add another set
        // of callbacks that write to the same entries.
        ResetSubscriptions(ref _compositeDisposable);
        base.UpdateData();
        for (int i = 0; i < objects.Length; i++)
            UpdateRule(i);
    }

    void UpdateRule(int i)
    {
        var rule = objects[i];
        while (sourceValues.Count <= i)
        {
            sourceValues.Add(null);
            compareValues.Add(null);
        }

        object source = GetData(rule.DataObject?.Data);
        // This only asks whether GetData finds anything. It makes no subscription, so the state is
        // not set again before the next UpdateData.
        if (rule.ExpressionType is ComparisonExpression.IsNull or ComparisonExpression.NotNull)
        {
            SetState(rule, rule.ExpressionType == ComparisonExpression.IsNull ? source == null : source != null);
            return;
        }
        if (source == null)
        {
            sourceValues[i] = null;
            EvaluateRule(i);
            return;
        }

        // The right side must be stored before the source is subscribed to below, because that
        // callback evaluates the rule with whatever compareValues holds.
        if (rule.DataCompareType == ObjectVisibleSettings.CompareType.ByValue)
        {
            compareValues[i] = rule.Value;
        }
        else
        {
            object other = GetData(rule.CompareDataObject?.Data);
            OnlySubscribeIfPossible(
                other,
                value =>
                {
                    compareValues[i] = value;
                    EvaluateRule(i);
                },
                _compositeDisposable
            );
            compareValues[i] = GetObjectValue(other);
        }

        SubscribeIfPossible(
            source,
            value =>
            {
                sourceValues[i] = value;
                EvaluateRule(i);
            },
            _compositeDisposable
        );
    }

    void EvaluateRule(int i)
    {
        var rule = objects[i];
        object source = sourceValues[i];
        object compare = compareValues[i];
        if (rule.Debug)
            VantorLog.Log(
                LogCategory.DATA_VIEW,
                $"Data1 is {source} Data2 is {compare} expression is {rule.ExpressionType}"
            );
        // A model has no text to compare, but it can be compared with null.
        var relation = source == compare ? ComparisonExpression.Equal : ComparisonExpression.NotEqual;
        // If either side is null, relation is Equal only when both are. So for a null source and
        // "True", a rule with Equal gives false and one with NotEqual gives true. LessThan and the
        // other expressions give false, because they match neither relation.
        bool result =
            source != null && compare != null
                ? GetCompareResult(rule.ExpressionType, GetStringFromData(source), GetStringFromData(compare))
                : rule.ExpressionType == relation;

        if (rule.TypeAction != ObjectVisibleSettings.ActionType.ChangeButtonInteractable)
        {
            SetState(rule, result);
        }
        else if (rule.Object)
        {
            if (rule.Object.GetComponent<Selectable>() is { } button)
                button.Interactable = result;
            else
                VantorLog.LogError(LogCategory.UI, "ChangeButtonInteractable type. Need complex button");
        }
    }

    static void SetState(ObjectVisibleSettings rule, bool state)
    {
        if (rule.TypeAction == ObjectVisibleSettings.ActionType.CallAction)
            (state ? rule.PositiveAction : rule.NegativeAction)?.Invoke();
        else if (rule.Object)
            rule.Object.SetActive(state);
    }

    /// <summary>
    /// Numbers are compared by their value. If one of the strings is not a number, it is neither less nor more.
    /// </summary>
    public static bool GetCompareResult(ComparisonExpression expression, string dataValue, string targetValue)
    {
        switch (expression)
        {
            case ComparisonExpression.NotEqual:
                return dataValue != targetValue;
            case ComparisonExpression.StringIsNullOrEmpty:
                bool isEmpty = string.IsNullOrEmpty(dataValue);
                return isEmpty.ToString() == targetValue; // The target is "True" or "False".
            case ComparisonExpression.LessThan
            or ComparisonExpression.LessThanOrEqual
            or ComparisonExpression.MoreThan
            or ComparisonExpression.MoreThanOrEqual
            or ComparisonExpression.MoreThen0AndLessOrEqualThan
            or ComparisonExpression.MoreThen0AndLessThan:
                // Large integers would lose their last digits as floats.
                if (int.TryParse(targetValue, out int target) && int.TryParse(dataValue, out int data))
                    return Compare(expression, data, target);
                // Reached if either text is not an int or is too large for one. "2.5" and "3" are
                // compared as numbers, while "abc" gives false for all six expressions.
                return IsNumber(targetValue, out float targetNumber)
                    && IsNumber(dataValue, out float number)
                    && Compare(expression, number, targetNumber);
            default: // Equal. UpdateRule handles IsNull and NotNull.
                // This compares text, so "5" and "5.0" are not equal here, although neither is
                // less than the other.
                return dataValue == targetValue;
        }
    }

    /// <summary>
    /// The invariant culture reads "0.5" the same way in every language. A comma only groups
    /// digits, so "1,5" is read as 15.
    /// </summary>
    static bool IsNumber(string text, out float number) =>
        float.TryParse(text, NumberStyles.Any, CultureInfo.InvariantCulture, out number);

    /// <summary>
    /// A double holds every int and float exactly, so one method serves both calls. The last case
    /// is MoreThen0AndLessThan: with a target of 5, 4 passes, but 0 and 5 do not.
    /// </summary>
    static bool Compare(ComparisonExpression expression, double data, double target) =>
        expression switch
        {
            ComparisonExpression.LessThan => data < target,
            ComparisonExpression.LessThanOrEqual => data <= target,
            ComparisonExpression.MoreThan => data > target,
            ComparisonExpression.MoreThanOrEqual => data >= target,
            ComparisonExpression.MoreThen0AndLessOrEqualThan => data > 0 && data <= target,
            _ => data > 0 && data < target,
        };
}
