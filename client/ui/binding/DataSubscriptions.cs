namespace Korvo.UI;

using System.Globalization;
using Korvo.Core;

/// <summary>
/// Subscribes to the values of models. Numbers, strings, booleans and lists of integers can be reactive. Any other
/// value is passed on unchanged.
/// </summary>
static class DataSubscriptions
{
    /// <summary>Calls the action with the current value and, if it is reactive, again after every change.</summary>
    public static void Subscribe(object data, Action<object> action, CompositeDisposable disposables)
    {
        OnlySubscribe(data, action, disposables);
        action(GetValue(data));
    }

    /// <summary>Calls the action after every change, but not now. Returns false if the value is not reactive.</summary>
    public static bool OnlySubscribe(object data, Action<object> action, CompositeDisposable disposables)
    {
        var subscription = data switch
        {
            SpecialReactiveProperty<int> p => p.OnlySubscribe(v => action(v)),
            SpecialReactiveProperty<long> p => p.OnlySubscribe(v => action(v)),
            SpecialReactiveProperty<float> p => p.OnlySubscribe(v => action(v)),
            SpecialReactiveProperty<string> p => p.OnlySubscribe(v => action(v)),
            SpecialReactiveProperty<bool> p => p.OnlySubscribe(v => action(v)),
            SpecialReactiveProperty<List<int>> p => p.OnlySubscribe(v => action(v)),
            SpecialReactiveProperty<List<long>> p => p.OnlySubscribe(v => action(v)),
            _ => null,
        };
        if (subscription != null)
            disposables.Add(subscription);
        return subscription != null;
    }

    public static object GetValue(object data) =>
        data switch
        {
            SpecialReactiveProperty<int> p => p.Value,
            SpecialReactiveProperty<long> p => p.Value,
            SpecialReactiveProperty<float> p => p.Value,
            SpecialReactiveProperty<string> p => p.Value,
            SpecialReactiveProperty<bool> p => p.Value,
            SpecialReactiveProperty<List<int>> p => p.Value,
            SpecialReactiveProperty<List<long>> p => p.Value,
            _ => data,
        };

    /// <exception cref="InvalidCastException">The value cannot be converted to a string.</exception>
    public static string GetText(object data, CultureInfo culture) =>
        GetValue(data) switch
        {
            null => null,
            string text => text,
            var value => (string)Convert.ChangeType(value, typeof(string), culture),
        };
}
