namespace Korvo.UI;

using System.Globalization;
using Korvo.Core;

/// <summary>
/// Follows what models show of themselves. Numbers, texts, switches and lists of numbers can be reactive;
/// every other value, reactive or not, is handed over as it is.
/// </summary>
static class DataSubscriptions
{
    /// <summary>Hands the value to the action, now and, if it is reactive, at every change.</summary>
    public static void Subscribe(object data, Action<object> action, CompositeDisposable disposables)
    {
        if (!OnlySubscribe(data, action, disposables))
            action(data);
        else
            action(ValueOf(data));
    }

    /// <summary>Only at every change; false for a value that has none.</summary>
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

    public static object ValueOf(object data) =>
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

    /// <exception cref="InvalidCastException">The value is neither a text nor a number nor a switch.</exception>
    public static string TextOf(object data, CultureInfo culture) =>
        ValueOf(data) switch
        {
            null => null,
            string text => text,
            var value => (string)Convert.ChangeType(value, typeof(string), culture),
        };
}
