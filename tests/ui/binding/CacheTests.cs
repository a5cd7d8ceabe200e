/*
 * Checks how the cache treats values against their declared types, and how windows get their
 * values when they exist before the contexts do. Each test builds its own interface on content in
 * memory, so the two assets can be valid, torn or absent. The frames stepped at the start let
 * those assets load; only after that do cached values have types and labels have texts.
 */
namespace Korvo.Tests.UI;

using Korvo.Engine;
using Korvo.UI;

/// <summary>The two assets that data binding needs, and the UI cache.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class CacheTests
{
    /// <summary>
    /// "Error" is declared twice, and the complaint expected below names System.Exception, so the
    /// first entry counts. "Any" has a type that cannot be resolved and is treated like an
    /// undeclared name.
    /// </summary>
    const string Types = """
        { UsedCacheList: [{ CacheName: "Error", Type: "System.Exception" }, { CacheName: "Error", Type: "System.Int32" },
          { CacheName: "Any", Type: "Unknown" }] }
        """;

    [Theory]
    [InlineData("Error", true, null)]
    [InlineData(
        "Error",
        false,
        "Cache type mismatch. Cache name Error. Need type: System.Exception. Actual type: System.Int32"
    )]
    [InlineData("Any", false, "Cache name Any (System.Int32) does not exist in ContextCacheData")]
    public void A_value_of_the_wrong_type_is_logged_but_still_cached(string name, bool isException, string complaint)
    {
        using var stage = new InterfaceFixture(
            new MemoryContent(("ContextData.json", "[]"), ("ContextCacheData.json", Types)),
            null
        );
        stage.Step(4);
        var cache = stage.GetService<CacheDataController>();
        object value = isException ? new FormatException() : 5;
        var updates = new List<object>();
        cache.SubscribeOnUpdate(name, (_, data) => updates.Add(data));
        // Drops what was logged while loading, since the next check accepts only the lines of a
        // single push.
        stage.Log.Clear();

        cache.AddCacheData(name, value);
        Assert.Collection(
            stage.Log,
            complaint == null
                ? []
                : [line => Assert.Contains(complaint, line), line => Assert.Contains("Error when push cache.", line)]
        );
        // The same value is pushed again: subscribers hear of it twice, even though nothing
        // changed.
        cache.AddCacheData(name, value);
        Assert.Equal([value, value], updates);
        Assert.Equal(value, cache.GetData(name));
        // Reading the exception as an int gives 0, the default, instead of a failed cast.
        Assert.Equal(isException ? 0 : 5, cache.GetData<int>(name));
    }

    [Theory]
    [InlineData(
        """[{ ContextName: "Shop", Data: [{ Name: "Gold", Path: "Test.Gold" }] }, { ContextName: "Shop" }]""",
        "7"
    )]
    [InlineData("[{ torn", "Gold")]
    [InlineData(null, "Gold")]
    public void Windows_created_before_their_contexts_are_updated_even_if_loading_fails(string contexts, string shown)
    {
        using var stage = new InterfaceFixture(
            new MemoryContent(contexts == null ? [] : [("ContextData.json", contexts)]),
            null,
            new TestSource("Test", new { Gold = 7 })
        );
        var template = new TemplateLibrary(
            new ComponentTypes(typeof(Data).Assembly),
            name => name == "Shop" ? new("Shop.xml", "<Label is='ContextDataViewModel' text='@Gold'/>") : null,
            _ => null
        ).FindTemplate("Shop");
        // The windows are made before the first frame, when no context is loaded. The middle one
        // is destroyed while it waits, and must not keep the third from its update.
        SceneObject[] windows =
        [
            .. Enumerable.Range(0, 3).Select(_ => template.Instantiate(new(stage.Canvas.Transform))),
        ];
        Assert.Equal("", windows[0].GetComponent<Label>().Text);
        windows[1].Destroy();

        stage.Step(4);
        Assert.Equal(shown, windows[0].GetComponent<Label>().Text);
        Assert.Equal(shown, windows[2].GetComponent<Label>().Text);
        Assert.Empty(stage.Faults);
    }
}
