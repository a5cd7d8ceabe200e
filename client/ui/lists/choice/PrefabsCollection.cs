namespace Korvo.UI;

using System.Collections;
using Korvo.Core.Content;
using Korvo.Engine;

/// <summary>Defines which template a list uses for objects of each class.</summary>
public sealed class PrefabsCollection : Component, IAssetBundleSoure
{
    /// <summary>An entry of the table. Templates write it as "ItemRune:RuneSlot".</summary>
    [System.ComponentModel.TypeConverter(typeof(Text))]
    public sealed class PrefabMeta
    {
        /// <summary>The name of a class, or of one of its variants.</summary>
        public string DataType;
        public ContentReference Prefab;

        sealed class Text()
            : TextConverter<PrefabMeta>(text =>
                text.Split(':') is [var type, var template]
                    ? new() { DataType = type, Prefab = new(template) }
                    : throw new FormatException(
                        $"\"{text}\" should be a type and a template, such as \"ItemRune:RuneSlot\"."
                    )
            );
    }

    /// <summary>The DataType of <see cref="DefaultPrefab"/>. Nothing needs it yet.</summary>
    string SelectedBaseClass = "";

    [Authored("item"), Optional]
    ContentReference _defaultPrefab;

    [Authored("filler"), Optional]
    ContentReference _dummyPrefab;

    [Authored("items")]
    PrefabMeta[] _prefabs = [];

    public PrefabMeta[] Prefabs => _prefabs;
    public PrefabMeta DefaultPrefab => new() { DataType = SelectedBaseClass, Prefab = _defaultPrefab };
    public ContentReference DummyPrefab => _dummyPrefab;
    public bool IsCollectionHaveDummyPrefab => IsSet(_dummyPrefab);
    public bool IsCollectionHaveDefaultPrefab => IsSet(_defaultPrefab);

    static bool IsSet(ContentReference reference) => reference != null && reference.RuntimeKeyIsValid();

    /// <summary>Starts to create the template for an object. Returns null if there is none.</summary>
    /// <param name="useComplexDataTypeAlgorithm">
    /// If true, variants without a template in this table are skipped, and the next one that matches the object is
    /// chosen.
    /// </param>
    public ResourceTask<SceneObject> GetObject(
        object data,
        Transform parent,
        Action<ResourceTask<SceneObject>> onComplete,
        PrefabCollectionController prefabCollectionController,
        bool useComplexDataTypeAlgorithm
    ) =>
        Instantiate(
            FindPrefabData(data, prefabCollectionController, useComplexDataTypeAlgorithm)?.Prefab ?? _defaultPrefab,
            parent,
            onComplete
        );

    public ResourceTask<SceneObject> GetDummy(Transform parent, Action<ResourceTask<SceneObject>> onComplete) =>
        Instantiate(_dummyPrefab, parent, onComplete);

    static ResourceTask<SceneObject> Instantiate(
        ContentReference template,
        Transform parent,
        Action<ResourceTask<SceneObject>> onComplete
    )
    {
        if (!IsSet(template))
        {
            DataViewLog.Error("Asset to instantiate is null");
            return null;
        }
        var task = ResourceManager.Instance.Instantiate(template, new InstantiationParameters(parent));
        task.OnLoadComplete += onComplete;
        return task;
    }

    /// <summary>
    /// Returns the entry for the variant of an object or, without one, the entry for its class. Returns null if the
    /// object has the default template.
    /// </summary>
    /// <param name="useComplexDataTypeAlgorithm">See <see cref="GetObject"/>.</param>
    internal PrefabMeta FindPrefabData(
        object data,
        PrefabCollectionController controller,
        bool useComplexDataTypeAlgorithm
    )
    {
        data = UnwrapEntry(data);
        if (data == null)
            return null;

        string variant = controller.GetClassName(data, useComplexDataTypeAlgorithm ? _prefabs : null);
        string className = data.GetType().Name;
        PrefabMeta entryForClass = null;
        foreach (var entry in _prefabs)
        {
            if (entry.DataType == variant)
                return entry;
            if (entry.DataType == className)
                entryForClass = entry;
        }
        return entryForClass;
    }

    /// <summary>Returns the value of a dictionary's entry, and any other object as it is.</summary>
    internal static object UnwrapEntry(object data)
    {
        if (data is DictionaryEntry entry)
            return entry.Value;
        var type = data?.GetType();
        return type is { IsGenericType: true } && type.GetGenericTypeDefinition() == typeof(KeyValuePair<,>)
            ? type.GetProperty("Value").GetValue(data)
            : data;
    }

    /// <summary>
    /// Whether variants of one class can have different templates. The answer is the same for all objects, so the
    /// arguments are ignored.
    /// </summary>
    public bool IsCollectionContainTargetVariant(
        object data,
        PrefabCollectionController prefabCollectionController,
        bool useComplexDataTypeAlgorithm
    ) => _prefabs.Length > 0;

    [Unused]
    public List<ContentReference> GetAssetReferences()
    {
        var references = new List<ContentReference>();
        if (IsCollectionHaveDefaultPrefab)
            references.Add(_defaultPrefab);
        if (IsCollectionHaveDummyPrefab)
            references.Add(_dummyPrefab);
        references.AddRange(_prefabs.Select(p => p.Prefab));
        return references;
    }
}
