namespace Korvo.LocalServer;

using System.Collections.Concurrent;
using Newtonsoft.Json;

/// <summary>
/// Caches the JSON of records that players have in large numbers, so that a change of one item does not require
/// serializing all items again. The cache is thread-safe.
/// </summary>
sealed class JsonCache : JsonConverter
{
    const int MaxCharacters = 8 << 20;

    readonly ConcurrentDictionary<ulong, string> _texts = [];
    int _characters;

    public override bool CanRead => false;

    public override bool CanConvert(Type type) =>
        type == typeof(InventoryItemDto)
        || type == typeof(PlayerUnitDto)
        || type == typeof(CraftRecipeDto)
        || type == typeof(ChatLine);

    public override void WriteJson(JsonWriter writer, object? record, JsonSerializer serializer)
    {
        ulong fingerprint = Fingerprint.Compute(record);
        if (!_texts.TryGetValue(fingerprint, out var text))
        {
            if (_characters > MaxCharacters)
            {
                // Other threads may add texts meanwhile, but the limit need not be exact.
                _texts.Clear();
                _characters = 0;
            }
            text = Json.Write(record);
            _texts[fingerprint] = text;
            Interlocked.Add(ref _characters, text.Length);
        }
        writer.WriteRawValue(text);
    }

    public override object ReadJson(JsonReader reader, Type type, object? existing, JsonSerializer serializer) =>
        throw new NotSupportedException();
}
