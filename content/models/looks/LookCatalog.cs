/*
 * Turns rows of the look tables into Look records and keeps them by id. The constructor goes
 * through the tables for heroes, units, gear and skins in turn; each row passes through ReadLook,
 * for people by way of ReadPerson, and then through Add. A mistake is reported on its row and
 * replaced with something usable, so that one run can collect the mistakes of many rows. Read then
 * throws if there were errors, so code that calls the constructor directly must call ThrowIfErrors
 * itself.
 */
namespace Korvo.ContentBuilder.Models;

using System.Globalization;
using Korvo.ContentBuilder.Tables;

/// <summary>The looks of all people, monsters, gear and skins, read from content/tables/looks.</summary>
public sealed class LookCatalog
{
    public const string Folder = "tables/looks/";

    /// <summary>
    /// The numbers follow the parameter order of BodyProportions: "big" has size 1.18, head 0.86,
    /// torso 1.14, arm 1.22, leg 1 and width 1.22.
    /// </summary>
    static readonly Dictionary<string, BodyProportions> StandardProportions = new()
    {
        ["plain"] = new(),
        ["slim"] = new(Leg: 1.1f, Wide: 0.94f),
        ["big"] = new(1.18f, 0.86f, 1.14f, 1.22f, 1, 1.22f),
        ["child"] = new(0.78f, 1.12f, 0.9f, 0.9f, 0.8f, 0.9f),
    };

    /// <summary>
    /// Keeps the order of the tables, which matters beyond this class: LooksStep puts parts into
    /// groups in this order, and the first of a group is the fallback.
    /// </summary>
    readonly OrderedDictionary<string, Look> _looks = [];

    public LookCatalog(SourceTables tables)
    {
        foreach (var row in tables["hero-looks"])
            Add(row, ReadPerson(row, LookKind.Hero));
        foreach (var row in tables["folk-looks", "monster-looks", "test-looks"])
            Add(row, ReadPerson(row, LookKind.Unit) with { AnimatorSuffix = row.GetText("moves") });
        foreach (var row in tables["gear-looks"])
            Add(row, ReadLook(row, LookKind.Gear));
        foreach (var row in tables["skin-looks"])
            Add(row, ReadLook(row, LookKind.Skin));
    }

    public IEnumerable<Look> All => _looks.Values;

    /// <summary>The look with this id; null if there is none.</summary>
    public Look this[string id] => _looks.GetValueOrDefault(id);

    public static LookCatalog Read(IEnumerable<SourceFile> sources)
    {
        var tables = new SourceTables(
            sources.Where(file => file.IsIn(Folder) && Path.GetExtension(file.Path) == ".txt"),
            []
        );
        var looks = new LookCatalog(tables);
        // Must come after the constructor, which reports the errors, and before the return, so
        // that no catalog with replacement values gets out.
        tables.ThrowIfErrors();
        return looks;
    }

    /// <summary>Reads the looks from a folder like content/.</summary>
    public static LookCatalog Read(string content) => Read(SourceFolder.FindFiles(content));

    /// <summary>
    /// Reads colours of the palette: "Red", darker as "Red*0.8", mixed as "Red+Ink" or "Red+Ink:0.3", glowing as
    /// "Red!".
    /// </summary>
    public static List<Paint> ReadPaints(SourceRow row, string column) =>
        row.GetWords(column)
            .ConvertAll(word =>
            {
                if (Paint.Parse(word) is { } paint)
                    return paint;
                row.ReportError(
                    $"\"{word}\" in the column \"{column}\" should be a colour of the palette, like Red, Red*0.8, Red+Ink:0.3 or Red!."
                );
                // The replacement keeps the later colours at their positions, because ReadLook
                // assigns them by index. If the second of three words is wrong, the third still
                // becomes Metal.
                return Paint.White;
            });

    void Add(SourceRow row, Look look)
    {
        if (!_looks.TryAdd(look.Id, look))
            row.ReportError($"Duplicate look \"{look.Id}\".");
        bool Has(string word) => look.Shapes.Any(shape => ShapeKind.GetPrefix(shape) == word);
        // Hair and helmets of a hero are loaded with the head, which also holds the person's
        // settings; a unit has these settings in its body part.
        if (look.IsPerson && !Has(ShapeKind.Body) || look.Kind == LookKind.Hero && !Has("head"))
            row.ReportError("A person needs a body, and a hero also needs a head.");
    }

    static Look ReadLook(SourceRow row, LookKind kind)
    {
        // A shape needs both a drawing and a kind, because Look.Draw uses the bone of its kind
        // without a check for null. Unknown shapes are reported and left out.
        var shapes = row.GetWords("shapes")
            .ToLookup(shape => ShapeCatalog.HasShape(shape) && ShapeKind.Find(shape) != null);
        foreach (string unknown in shapes[false])
            row.ReportError($"There is no shape \"{unknown}\", or its first word is not in ShapeKind.cs.");
        var look = new Look(row.Id, kind, [.. shapes[true]]);
        var colours = ReadPaints(row, "colours");
        // Colours are optional from the end: with two words in the column, Metal stays Steel and
        // Trim stays Gold.
        Paint GetPaint(int index, Paint defaultPaint) => index < colours.Count ? colours[index] : defaultPaint;
        return look with
        {
            Main = GetPaint(0, look.Main),
            Second = GetPaint(1, look.Second),
            Metal = GetPaint(2, look.Metal),
            Trim = GetPaint(3, look.Trim),
        };
    }

    static Look ReadPerson(SourceRow row, LookKind kind) =>
        ReadLook(row, kind) with
        {
            IsWoman = row.GetBool("woman"),
            Proportions = ReadProportions(row),
            Skin = ReadPaints(row, "skin").FirstOrDefault(Paint.Skin1),
            Hair = ReadPaints(row, "hair").FirstOrDefault(Paint.Ink),
        };

    /// <summary>Reads standard proportions and the values that differ from them, as in "slim size:0.9".</summary>
    static BodyProportions ReadProportions(SourceRow row) =>
        row.GetWords("build")
            .Aggregate(
                new BodyProportions(),
                (build, word) =>
                {
                    // Words apply from left to right, and a standard name replaces all values so
                    // far. "slim size:0.9" gives leg 1.1, width 0.94 and size 0.9, but "size:0.9
                    // slim" ends with size 1.
                    string[] pair = word.Split(':');
                    // 0 means that the word has no usable number. The whole word is then looked up
                    // as a standard name, so "size:0" and "size:x" find nothing and are reported.
                    float value =
                        pair.Length == 2 && float.TryParse(pair[1], CultureInfo.InvariantCulture, out float number)
                            ? number
                            : 0;
                    var changed =
                        value <= 0
                            ? StandardProportions.GetValueOrDefault(word)
                            : pair[0] switch
                            {
                                "size" => build with { Size = value },
                                "head" => build with { Head = value },
                                "torso" => build with { Torso = value },
                                "arm" => build with { Arm = value },
                                "leg" => build with { Leg = value },
                                "wide" => build with { Wide = value },
                                _ => null,
                            };
                    if (changed == null)
                        row.ReportError(
                            $"\"{word}\" should be one of {string.Join(", ", StandardProportions.Keys)}, or like size:1.1 (also head, torso, arm, leg, wide)."
                        );
                    return changed ?? build;
                }
            );
}
