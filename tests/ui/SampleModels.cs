namespace Korvo.Tests.UI;

using Korvo.Core.DataProvider;
using Newtonsoft.Json.Linq;

/// <summary>Made-up models for windows that are shown alone: maps and lists, which data paths can follow like real ones.</summary>
static class SampleModels
{
    public static IDataProviderSource[] Read(string file) =>
        [.. JObject.Parse(File.ReadAllText(file)).Properties().Select(model => new TestSource(model.Name, Value(model.Value)))];

    static object Value(JToken token) => token switch
    {
        JObject map => map.Properties().ToDictionary(p => p.Name, p => Value(p.Value)),
        JArray list => list.Select(Value).ToList(),
        JValue { Type: JTokenType.Integer } number => (long)number,
        JValue { Type: JTokenType.Float } number => (float)number,
        JValue value => value.Value,
        _ => null,
    };
}
