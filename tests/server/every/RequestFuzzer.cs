namespace Korvo.Tests.Server;

using System.Collections;
using System.Reflection;
using Korvo.Protocol;
using Korvo.Remote;
using Newtonsoft.Json.Linq;

/// <summary>
/// Creates requests of any type, by changing one member at a time to nothing, nonsense, an extreme value or an existing
/// id. If the server returns a new error, the search continues from that request. So it passes the checks of a handler
/// one by one.
/// </summary>
/// <param name="ids">The ids of the player's items, of his neighbour's items, and in the tables.</param>
sealed class RequestFuzzer(IReadOnlyList<string> ids, int neighbour)
{
    const int MaxDepth = 2;
    const int MaxTextLength = 50_000;

    /// <summary>A part of the longest text, which is too long to be stored.</summary>
    public static readonly byte[] LongText = [.. Enumerable.Repeat((byte)'x', MaxTextLength / 2)];

    /// <summary>
    /// Returns two ids for each place in a record that contains ids, and for each type of item. The first id alone is
    /// often one that every player already has.
    /// </summary>
    public static IEnumerable<string> CollectIds(object record) =>
        JObject
            .Parse(Json.Write(record))
            .Descendants()
            .OfType<JProperty>()
            .Where(member =>
                member.Value.Type == JTokenType.String
                && member.Name is "Id" or "ID" or "Uid" or "TemplateId" or "Tid" or "Type" or "i"
            )
            .GroupBy(member =>
                (
                    string.Concat(member.Path.Where(c => !char.IsDigit(c))),
                    $"{member.Parent["Types"]} {member.Parent["Status"]}"
                )
            )
            .SelectMany(place => new[] { (string)place.First().Value, (string)place.Last().Value })
            .Distinct();

    /// <param name="send">Sends the request, and returns the server's error.</param>
    public void Run(Type requestType, JObject firstRequest, Func<JObject, string> send)
    {
        var starts = new Queue<JObject>([firstRequest]);
        var errors = new HashSet<string> { send(firstRequest) };
        while (starts.TryDequeue(out var start))
            foreach (var (name, value) in GenerateMembers(requestType, 0))
            {
                var request = new JObject(start) { [name] = value };
                if (errors.Add(send(request)))
                    starts.Enqueue(request);
            }
    }

    IEnumerable<(string Name, JToken Value)> GenerateMembers(Type record, int depth) =>
        from member in record.GetMembers(BindingFlags.Instance | BindingFlags.Public)
        let type = (member as FieldInfo)?.FieldType
            ?? (member is PropertyInfo { CanWrite: true } property ? property.PropertyType : null)
        where type != null && member.Name is not (nameof(IRemoteData.ID) or nameof(IRemoteData.DataType))
        from value in GenerateValues(Nullable.GetUnderlyingType(type) ?? type, depth).Prepend(JValue.CreateNull())
        select (member.GetCustomAttribute<Newtonsoft.Json.JsonPropertyAttribute>()?.PropertyName ?? member.Name, value);

    IEnumerable<JToken> GenerateValues(Type type, int depth) =>
        type switch
        {
            _ when type == typeof(string) =>
            [
                "",
                new string('x', MaxTextLength),
                "-1",
                $"{neighbour}",
                "!adm addtotalcoins",
                .. ids.Select(id => (JToken)id),
            ],
            _ when type == typeof(bool) => [true, false],
            _ when type == typeof(long) => [-1, 0, 1, neighbour, 1L << 62, long.MinValue, long.MaxValue],
            { IsEnum: true } =>
            [
                -7,
                int.MaxValue,
                .. Enum.GetValues(type).Cast<object>().Select(value => (JToken)Convert.ToInt32(value)),
            ],
            { IsPrimitive: true } => [-1, 0, 1, 2, neighbour, 1 << 30, int.MinValue, int.MaxValue],
            _ when type.IsAssignableTo(typeof(IDictionary)) =>
            [
                new JObject(),
                .. ids.SelectMany(id =>
                    GenerateValues(type.GenericTypeArguments[1], depth).Select(value => new JObject { [id] = value })
                ),
            ],
            _ when type.IsAssignableTo(typeof(IList)) => GenerateValues(
                    type.GetElementType() ?? type.GenericTypeArguments[0],
                    depth
                )
                .SelectMany(value => new JArray[] { [value, value], [value] })
                .Prepend([]),
            _ when depth < MaxDepth => GenerateMembers(type, depth + 1)
                .Select(member => new JObject { [member.Name] = member.Value })
                .Prepend([]),
            _ => [new JObject()],
        };
}
