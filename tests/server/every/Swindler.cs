namespace Korvo.Tests.Server;

using System.Collections;
using System.Reflection;
using Korvo.Protocol;
using Korvo.Remote;
using Newtonsoft.Json.Linq;

/// <summary>
/// Makes up requests of any kind, one member at a time: from nothing, nonsense, extremes, and ids that mean something
/// to somebody. Whenever the server answers in a new way, it goes on from that request, and so works its way through a
/// rule's checks.
/// </summary>
/// <param name="ids">Of the player's own things, of his neighbour's, and of the tables.</param>
sealed class Swindler(IReadOnlyList<string> ids, int neighbour)
{
    const int DeepestRecord = 2;

    /// <summary>
    /// Two ids for each place in a record where ids stand, and for each kind of item: the first is often what everybody
    /// has already.
    /// </summary>
    public static IEnumerable<string> IdsIn(object record) =>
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

    /// <param name="send">Returns the error with which the server has answered.</param>
    public void Try(Type kind, JObject first, Func<JObject, string> send)
    {
        var starts = new Queue<JObject>([first]);
        var errors = new HashSet<string> { send(first) };
        while (starts.TryDequeue(out var start))
            foreach (var (name, value) in Members(kind, 0))
            {
                var request = new JObject(start) { [name] = value };
                if (errors.Add(send(request)))
                    starts.Enqueue(request);
            }
    }

    IEnumerable<(string Name, JToken Value)> Members(Type record, int depth) =>
        from member in record.GetMembers(BindingFlags.Instance | BindingFlags.Public)
        let type = (member as FieldInfo)?.FieldType
            ?? (member is PropertyInfo { CanWrite: true } property ? property.PropertyType : null)
        where type != null && member.Name is not (nameof(IRemoteData.ID) or nameof(IRemoteData.DataType))
        from value in Values(Nullable.GetUnderlyingType(type) ?? type, depth).Prepend(JValue.CreateNull())
        select (member.GetCustomAttribute<Newtonsoft.Json.JsonPropertyAttribute>()?.PropertyName ?? member.Name, value);

    IEnumerable<JToken> Values(Type type, int depth) =>
        type switch
        {
            _ when type == typeof(string) =>
            [
                "",
                new string('x', 50_000),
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
                    Values(type.GenericTypeArguments[1], depth).Select(value => new JObject { [id] = value })
                ),
            ],
            _ when type.IsAssignableTo(typeof(IList)) => Values(
                    type.GetElementType() ?? type.GenericTypeArguments[0],
                    depth
                )
                .SelectMany(value => new JArray[] { [value, value], [value] })
                .Prepend([]),
            _ when depth < DeepestRecord => Members(type, depth + 1)
                .Select(member => new JObject { [member.Name] = member.Value })
                .Prepend([]),
            _ => [new JObject()],
        };
}
