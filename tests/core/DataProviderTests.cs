/*
 * Checks how DataProvider finds a value by a path with dots. The first step names a source, and
 * the later ones name members, list elements, dictionary keys or, in parentheses, a type. Without
 * a requested type, GetData answers a failed step with null; with one, it throws an exception that
 * tells which step failed. The tests share the small World object below, whose fields each stand
 * for one kind of step.
 */
namespace Korvo.Tests.Core;

using Korvo.Core;
using Korvo.Core.DataProvider;

public class DataProviderTests
{
    class Person
    {
        [IsKey]
        public string Id { get; init; }
        protected string Secret = "shared";
        /// <summary>
        /// A path that starts at a Hero does not reach this field, because reflection does not
        /// return private members of a base class. The protected Secret is found.
        /// </summary>
        string _own = "hidden";
    }

    sealed class Hero(int level) : Person
    {
        public readonly SpecialReactiveProperty<int> Level = new(level);
        /// <summary>
        /// Private, but declared in Hero itself, so a path can read it: hero "b" gives "Sir b".
        /// </summary>
        string Name => "Sir " + Id;
    }

    sealed record Address([property: IsKey] string Code);

    sealed class World
    {
        /// <summary>
        /// The null comes first, so a search for the key "a" or "b" has to pass over it.
        /// </summary>
        public List<Person> Heroes = [null, new Hero(3) { Id = "a" }, new Hero(7) { Id = "b" }];
        public object[] Plain = ["x", "y"];
        public Dictionary<string, string> Texts = new() { ["key"] = "value" };
        /// <summary>
        /// The path step "007" finds this entry, so the step is compared as a number and not as
        /// text.
        /// </summary>
        public Dictionary<int, string> Numbers = new() { [7] = "seven" };
        /// <summary>
        /// The key is an object here. The step "north" matches its Code, the property with IsKey.
        /// </summary>
        public Dictionary<Address, string> Houses = new() { [new("north")] = "Mill" };
        public string Score = "12";
        public object Nothing;
    }

    sealed class Source(string name, object value) : IDataProviderSource
    {
        public string SourceName => name;
        public object Object => value;
    }

    readonly LogRecorder _log = LogRecorder.StartRecording();
    /// <summary>
    /// The null among the sources must be skipped, and "Empty" is a source without an object.
    /// </summary>
    readonly DataProvider _data = new([new Source("World", new World()), null, new Source("Empty", null)]);

    [Theory]
    [InlineData("World.Heroes.b.Level.Value", 7)]
    [InlineData("wORLD.Heroes.b.(Hero).Name", "Sir b")]
    [InlineData("World.Heroes.a.Secret", "shared")]
    [InlineData("World.Texts.key", "value")]
    [InlineData("World.Numbers.007", "seven")]
    [InlineData("World.Houses.north", "Mill")]
    [InlineData("World.Score.(String)", "12")]
    [InlineData("World.Heroes.a._own", null)] // Private to the base class.
    [InlineData("World.score", null)]
    [InlineData("World..Score", null)]
    [InlineData("World.Heroes.c.Level", null)]
    [InlineData("World.Plain.x", null)]
    [InlineData("World", null)]
    [InlineData("Elsewhere.Score", null)]
    [InlineData("Empty.Score", "Score")] // Without an object, the rest of the path is returned.
    public void GetData_follows_a_path_through_its_members(string path, object value) =>
        Assert.Equal(value, _data.GetData(path));

    /// <summary>
    /// In the last row each step succeeds, but the path ends at the property object instead of its
    /// Value, so only the conversion to int fails.
    /// </summary>
    [Theory]
    [InlineData("World.Heros.a", "World has no member \"Heros\"")]
    [InlineData("World.Heroes.c.Level", "List`1 has no element \"c\"")]
    [InlineData("World.Heroes.a.Level.Valeu", "SpecialReactiveProperty`1 has no member \"Valeu\"")]
    [InlineData("World.Nothing.More", "World.Nothing is null")]
    [InlineData("World.Heroes.a.Level", "SpecialReactiveProperty`1 is not Int32")]
    public void An_invalid_path_reports_which_step_failed(string path, string reason) =>
        Assert.Contains(reason, Assert.Throws<InvalidCastException>(() => _data.GetData<int>(path)).Message);

    [Fact]
    public void GetData_converts_to_the_requested_type()
    {
        // Converts in both directions: the text "12" becomes a number, and the level 7 becomes a
        // text. A null stays null for a type that allows it.
        Assert.Equal(12, _data.GetData<int>("World.Score"));
        Assert.Equal("7", _data.GetData<string>("World.Heroes.b.Level.Value"));
        Assert.Null(_data.GetData<string>("World.Nothing"));
    }

    [Fact]
    public void An_unknown_source_is_an_error_if_a_type_is_requested() =>
        Assert.Throws<KeyNotFoundException>(() => _data.GetData<int>("Elsewhere.Score"));

    [Fact]
    public void Two_sources_cannot_have_names_that_differ_only_in_case()
    {
        var first = new Source("City", "a text");
        var second = new Source("CITY", "a longer text");
        // The names "City" and "CITY" collide, and "city" removes the first, so adding and
        // removing both ignore case.
        _data.AddSource(first);
        Assert.Throws<ArgumentException>(() => _data.AddSource(second));

        // As soon as the first one is removed, its name is free.
        _data.RemoveSource("city");
        _data.AddSource(second);
        // The texts have 6 and 13 characters, so the length shows which source answers.
        Assert.Equal("a longer text".Length, _data.GetData("City.Length")); // the length of the second text
    }

    [Fact]
    public void Removing_an_unknown_source_changes_nothing()
    {
        _data.RemoveSource("unknown");
        Assert.Equal("12", _data.GetData("World.Score"));
    }

    [Fact]
    public void Without_a_path_or_an_object_the_path_is_returned_and_an_error_logged()
    {
        Assert.Equal("", _data.GetDataFromSource(this, ""));
        // Both calls return the path they were given, and the log tells the two causes apart.
        Assert.Equal("A.B", _data.GetDataFromSource(null, "A.B"));
        Assert.Equal(["DATA_VIEW ERROR |Path is empty", "DATA_VIEW ERROR |Object is null"], _log.Records);
    }
}
