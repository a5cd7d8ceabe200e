/*
 * Turns each row of the forge table that has a look into two files, a template and the model it
 * refers to. Build reads the looks and the table, and CreatePiece lets ForgedWeapon cut up the
 * weapon and then writes its names, hit points and bounds into the template. Rows without a look
 * are skipped silently.
 */
namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using Korvo.ContentBuilder.Tables;
using Korvo.Engine;
using static System.FormattableString;

/// <summary>
/// Writes a template for each item that players can forge by hand. It puts the model of the item into
/// content/scenes/forge/ForgedPiece.xml.
/// </summary>
public sealed class ForgeStep : IContentStep
{
    const string ForgedItemsFile = "tables/forge/forge-works.txt";

    public IReadOnlyList<string> Sources { get; } = [LookCatalog.Folder + "*.txt", ForgedItemsFile];

    /// <summary>Returns the address of the template for an item.</summary>
    public static string GetPieceName(string itemId) => "forged_" + itemId;

    public void Build(IReadOnlyList<SourceFile> sources, ContentOutput output)
    {
        var looks = LookCatalog.Read(sources);
        var works = new SourceTables(sources.Where(file => file.Path == ForgedItemsFile), [])["forge-works"];
        // The query is lazy and runs once the loop below starts. Pieces are created in parallel
        // and may arrive in any order, but output is only touched by the loop itself.
        var pieces = works
            .AsParallel()
            .Where(row => looks[row.Id] != null)
            .Select(row => CreatePiece(row.Id, looks[row.Id]));
        foreach (var (id, template, model) in pieces)
        {
            output.AddFile($"forge/{GetPieceName(id)}.xml", template);
            output.AddFile($"models/{model.Name}{Model.Extension}", ModelsStep.ToBytes(model));
        }
    }

    static (string Id, string Template, Model Model) CreatePiece(string id, Look look)
    {
        // Serves as the model's file name and as the element in the template, so both must use
        // this string.
        string model = GetPieceName(id) + "_model";
        var thing = new ForgedWeapon(model, look);
        // Parts count from 1, as the mesh names in ForgedWeapon.ToModel do, whereas marks count
        // from 0.
        string parts = string.Join(' ', Enumerable.Range(1, thing.PartCount).Select(i => ForgedWeapon.PartPrefix + i));
        string markNames = string.Join(' ', thing.HitPoints.Select((_, i) => "mark" + i));
        string marks = string.Concat(
            thing.HitPoints.Select((at, i) => $"""<Object name="mark{i}" at="{FormatVector(at)}"/>""")
        );
        var (centre, size) = thing.Bounds;
        string template = Invariant(
            $"""
            <ForgedPiece type="MainItem" bar="{ForgedWeapon.BarName}" finalForm="{ForgedWeapon.MetalName}" assemblyItems="{parts}"
                renderersForOutline="{ForgedWeapon.BarName} {ForgedWeapon.MetalName} {parts}" hitpoints="{markNames}"
                hitpointsRoot="marks" forgingHandleCollider="handle" middle="{FormatVector(
                centre
            )}" bulk="{FormatVector(size)}">
              <{model}/>
              <Object name="marks" at="0 0 0">{marks}</Object>
              <Object name="handle" at="-0.34 0 0"><Add is="BoxCollider" size="0.5 0.24 0.24" enabled="no"/></Object>
            </ForgedPiece>
            """
        );
        return (id, template, thing.ToModel());
    }

    /// <summary>
    /// The invariant culture keeps the decimal point on any machine. At most three decimals are
    /// written, so -0.56 stays "-0.56" and 0.12345 becomes "0.123".
    /// </summary>
    static string FormatVector(Vector3 v) => Invariant($"{v.X:0.###} {v.Y:0.###} {v.Z:0.###}");
}
