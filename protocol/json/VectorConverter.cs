/*
 * Passes each vector through a struct whose field names are the JSON keys, in both directions.
 */
namespace Korvo.Protocol;

/// <summary>Writes vectors with the keys "x" and "y".</summary>
sealed class VectorConverter : JsonConverter<Vector2>
{
    public override Vector2 ReadJson(JsonReader reader, Type type, Vector2 existing, bool hasExisting, JsonSerializer serializer)
    {
        var v = serializer.Deserialize<Keys>(reader);
        return new(v.x, v.y);
    }

    public override void WriteJson(JsonWriter writer, Vector2 v, JsonSerializer serializer) =>
        serializer.Serialize(writer, new Keys { x = v.X, y = v.Y });

    /// <summary>
    /// A missing key leaves its field at 0, so {"x":3} reads as (3, 0).
    /// </summary>
    struct Keys
    {
        public float x, y;
    }
}
