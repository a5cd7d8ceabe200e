namespace Korvo.Tests.UI;

using Korvo.Core.DataProvider;
using Korvo.UI;
using Newtonsoft.Json.Linq;

/// <summary>
/// Creates models for windows that are shown alone. They consist of maps and lists, which data paths can follow.
/// </summary>
static class SampleModels
{
    public static IDataProviderSource[] ReadFile(string file) =>
        [
            .. JObject
                .Parse(File.ReadAllText(file))
                .Properties()
                .Select(model => new TestSource(model.Name, ToValue(model.Value))),
        ];

    static object ToValue(JToken token) =>
        token switch
        {
            // For views that need one of the game's own types: { "Is": "System.Numerics.Vector2", "X": 1, "Y": 2 }.
            JObject record when record["Is"] is { } type => record.ToObject(ModelTypes.Find((string)type)),
            JObject map => map.Properties().ToDictionary(p => p.Name, p => ToValue(p.Value)),
            JArray list => list.Select(ToValue).ToList(),
            JValue { Type: JTokenType.Integer } number => (long)number,
            JValue { Type: JTokenType.Float } number => (float)number,
            JValue { Value: string and ['#', ..] text } => Korvo.Engine.Color.Parse(text),
            JValue value => value.Value,
            _ => null,
        };
}
