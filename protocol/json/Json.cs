namespace Korvo.Protocol;

/// <summary>Converts records to JSON and back, in the same way for client and server.</summary>
/// <remarks>
/// A key is matched with a member's exact name first, then without regard to case. Everything is written, also nulls:
/// fields before properties, own members before inherited ones. A null that is read is treated as a missing member,
/// which keeps the value from the constructor. Thread-safe.
/// </remarks>
public static class Json
{
    /// <summary>The maximum nesting depth. Without a limit, a malicious text could exhaust the stack.</summary>
    public const int MaxDepth = 64;

    // One instance for the whole process, so that the contract of each record class is built only once.
    static readonly WireContracts Contracts = new();
    static readonly JsonSerializer Reader = CreateSerializer(NullValueHandling.Ignore);
    static readonly JsonSerializer Writer = CreateSerializer(NullValueHandling.Include);
    static readonly JsonSerializer WriterWithoutDefaults = CreateSerializer(
        NullValueHandling.Ignore,
        DefaultValueHandling.Ignore
    );

    static JsonSerializer CreateSerializer(NullValueHandling nulls, DefaultValueHandling defaults = default) =>
        JsonSerializer.Create(
            new JsonSerializerSettings
            {
                ContractResolver = Contracts,
                Culture = System.Globalization.CultureInfo.InvariantCulture,
                CheckAdditionalContent = true,
                DefaultValueHandling = defaults,
                DateParseHandling = DateParseHandling.None, // strings that look like dates stay strings
                MaxDepth = MaxDepth,
                MetadataPropertyHandling = MetadataPropertyHandling.Ignore,
                NullValueHandling = nulls,
                ObjectCreationHandling = ObjectCreationHandling.Replace,
                TypeNameHandling = TypeNameHandling.None,
            }
        );

    /// <summary>Prepares the conversion of a record type, which otherwise slows down its first use.</summary>
    public static void PrepareContracts(Type record) => Contracts.CacheContracts(record, known: []);

    /// <exception cref="JsonException">The text is not JSON, or does not fit the record.</exception>
    public static T Read<T>(string text) => Read<T>(new StringReader(text));

    /// <inheritdoc cref="Read{T}(string)"/>
    public static T Read<T>(TextReader text) => (T)Read(text, typeof(T));

    /// <inheritdoc cref="Read{T}(string)"/>
    public static object Read(TextReader text, Type type)
    {
        using var reader = new JsonTextReader(text) { ArrayPool = CharPool.Shared };
        return Reader.Deserialize(reader, type);
    }

    /// <summary>Reads a record from a text that may be anything. Null if the text is no JSON, or does not fit.</summary>
    public static T ReadOrNull<T>(string text)
        where T : class
    {
        try
        {
            return Read<T>(text);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    /// <summary>
    /// Writes a record without nulls, zeros and other default values. A reader treats these as missing and keeps the
    /// values from the constructor, so all members must start with default values.
    /// </summary>
    public static string WriteWithoutDefaults(object record)
    {
        var text = new StringWriter(System.Globalization.CultureInfo.InvariantCulture);
        WriterWithoutDefaults.Serialize(text, record);
        return text.ToString();
    }

    public static string Write(object record)
    {
        var text = new StringWriter(System.Globalization.CultureInfo.InvariantCulture);
        Write(record, text);
        return text.ToString();
    }

    /// <param name="shortcut">A faster converter for some types. It must write the same JSON.</param>
    public static void Write(object record, TextWriter text, JsonConverter shortcut = null)
    {
        using var writer = new JsonTextWriter(text) { ArrayPool = CharPool.Shared, CloseOutput = false };
        var serializer = Writer;
        if (shortcut != null)
        {
            // The shared writer must not change.
            serializer = CreateSerializer(NullValueHandling.Include);
            serializer.Converters.Add(shortcut);
        }
        serializer.Serialize(writer, record);
    }

    /// <summary>Creates a deep copy. Members that are null get the value from the constructor.</summary>
    public static T Copy<T>(T record) => Read<T>(Write(record));

    sealed class CharPool : IArrayPool<char>
    {
        public static readonly CharPool Shared = new();

        public char[] Rent(int minimumLength) => System.Buffers.ArrayPool<char>.Shared.Rent(minimumLength);

        public void Return(char[] array) => System.Buffers.ArrayPool<char>.Shared.Return(array);
    }
}
