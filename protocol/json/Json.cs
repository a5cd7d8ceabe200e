namespace Korvo.Protocol;

/// <summary>The one way in which records become JSON and back, for client and server alike.</summary>
/// <remarks>
/// A key finds its member by exact name first, then ignoring case. Everything is written, nulls included: fields before
/// properties, own members before inherited ones. A null reads like a missing member, which keeps what the constructor
/// gave it. Safe to use from several threads.
/// </remarks>
public static class Json
{
    /// <summary>
    /// Deeper nesting than this is refused: no record comes near it, and a hostile text could exhaust the stack.
    /// </summary>
    public const int MaxDepth = 64;

    // Shared by the whole process, because the contracts are built once for each record class.
    static readonly WireContracts Contracts = new();
    static readonly JsonSerializer Reader = Serializer(NullValueHandling.Ignore);
    static readonly JsonSerializer Writer = Serializer(NullValueHandling.Include);
    static readonly JsonSerializer BriefWriter = Serializer(NullValueHandling.Ignore, DefaultValueHandling.Ignore);

    static JsonSerializer Serializer(NullValueHandling nulls, DefaultValueHandling defaults = default) =>
        JsonSerializer.Create(
            new JsonSerializerSettings
            {
                ContractResolver = Contracts,
                Culture = System.Globalization.CultureInfo.InvariantCulture,
                CheckAdditionalContent = true,
                DefaultValueHandling = defaults,
                DateParseHandling = DateParseHandling.None, // texts that look like dates stay texts
                MaxDepth = MaxDepth,
                MetadataPropertyHandling = MetadataPropertyHandling.Ignore,
                NullValueHandling = nulls,
                ObjectCreationHandling = ObjectCreationHandling.Replace,
                TypeNameHandling = TypeNameHandling.None,
            }
        );

    /// <summary>
    /// Learns the members of a record and of all that it holds. Reading the first one would take most of its time for
    /// that.
    /// </summary>
    public static void Prepare(Type record) => Contracts.Learn(record, []);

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

    /// <summary>For answers from outside that may be anything: null for a text that holds no such record.</summary>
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
    /// Leaves out nulls, zeros and whatever else a reader has anyway. Only for records whose members all begin with
    /// such values.
    /// </summary>
    public static string WriteBriefly(object record)
    {
        var text = new StringWriter(System.Globalization.CultureInfo.InvariantCulture);
        BriefWriter.Serialize(text, record);
        return text.ToString();
    }

    public static string Write(object record)
    {
        var text = new StringWriter(System.Globalization.CultureInfo.InvariantCulture);
        Write(record, text);
        return text.ToString();
    }

    /// <param name="shortcut">Gives the same text for some kinds of record, but sooner.</param>
    public static void Write(object record, TextWriter text, JsonConverter shortcut = null)
    {
        using var writer = new JsonTextWriter(text) { ArrayPool = CharPool.Shared, CloseOutput = false };
        var serializer = shortcut == null ? Writer : Serializer(NullValueHandling.Include);
        if (shortcut != null)
            serializer.Converters.Add(shortcut);
        serializer.Serialize(writer, record);
    }

    /// <summary>A record that shares nothing with the first.</summary>
    public static T Copy<T>(T record) => Read<T>(Write(record));

    sealed class CharPool : IArrayPool<char>
    {
        public static readonly CharPool Shared = new();

        public char[] Rent(int minimumLength) => System.Buffers.ArrayPool<char>.Shared.Rent(minimumLength);

        public void Return(char[] array) => System.Buffers.ArrayPool<char>.Shared.Return(array);
    }
}
