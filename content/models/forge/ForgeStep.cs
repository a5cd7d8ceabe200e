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
    const string Works = "tables/forge/forge-works.txt";

    public IReadOnlyList<string> Sources { get; } = [LookBook.Folder + "*.txt", Works];

    /// <summary>Returns the address of the template for an item.</summary>
    public static string PieceOf(string thing) => "forged_" + thing;

    public void Build(IReadOnlyList<SourceFile> sources, ContentOutput output)
    {
        var looks = LookBook.Read(sources);
        var works = new SourceTables(sources.Where(file => file.Path == Works), [])["forge-works"];
        var pieces = works.AsParallel().Where(row => looks[row.Id] != null).Select(row => Make(row.Id, looks[row.Id]));
        foreach (var (id, template, model) in pieces)
        {
            output.Add($"forge/{PieceOf(id)}.xml", template);
            output.Add($"models/{model.Name}{Model.Extension}", ModelsStep.FileOf(model));
        }
    }

    static (string Id, string Template, Model Model) Make(string id, Look look)
    {
        string model = PieceOf(id) + "_model";
        var thing = new ForgedThing(model, look);
        string parts = string.Join(' ', Enumerable.Range(1, thing.Parts).Select(i => ForgedThing.Part + i));
        string markNames = string.Join(' ', thing.HitPoints.Select((_, i) => "mark" + i));
        string marks = string.Concat(
            thing.HitPoints.Select((at, i) => $"""<Object name="mark{i}" at="{Text(at)}"/>""")
        );
        var (centre, size) = thing.Bulk;
        string template = Invariant(
            $"""
            <ForgedPiece type="MainItem" bar="{ForgedThing.Bar}" finalForm="{ForgedThing.Form}" assemblyItems="{parts}"
                renderersForOutline="{ForgedThing.Bar} {ForgedThing.Form} {parts}" hitpoints="{markNames}"
                hitpointsRoot="marks" forgingHandleCollider="handle" middle="{Text(centre)}" bulk="{Text(size)}">
              <{model}/>
              <Object name="marks" at="0 0 0">{marks}</Object>
              <Object name="handle" at="-0.34 0 0"><Add is="BoxCollider" size="0.5 0.24 0.24" enabled="no"/></Object>
            </ForgedPiece>
            """
        );
        return (id, template, thing.ToModel());
    }

    static string Text(Vector3 v) => Invariant($"{v.X:0.###} {v.Y:0.###} {v.Z:0.###}");
}
