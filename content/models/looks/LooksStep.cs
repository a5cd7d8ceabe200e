namespace Korvo.ContentBuilder.Models;

using Korvo.Engine;
using Korvo.Protocol;

/// <summary>
/// Builds everything that depends on the look tables: the parts, their database, the animators of weapons and monsters,
/// and the pictures of faces and gear.
/// </summary>
public sealed class LooksStep : IContentStep
{
    const float CoarseDetail = 0.6f;
    const string MovesPrefix = "moves_";
    const string PlainMoves = "figure";
    const string Female = "_female";
    const string InBattle = "_battle";

    public IReadOnlyList<string> Sources { get; } = [LookBook.Folder + "*.txt", "models/clips/*.anim"];

    public void Build(IReadOnlyList<SourceFile> sources, ContentOutput output)
    {
        var book = LookBook.Read(sources);
        List<(LookPart Part, object Entry)> entries;
        try
        {
            entries = [.. book.All.AsParallel().AsOrdered().SelectMany(look => Make(look, Add))];
        }
        catch (AggregateException e) when (e.InnerException is ContentException mistake)
        {
            throw mistake;
        }

        // While a part is not downloaded yet, the game shows the first part of its group instead.
        var groups = entries
            .GroupBy(x => $"{x.Part.Slot} {x.Part.Moves}".Trim(), x => x.Entry)
            .Select(x => new { GroupName = x.Key, Prefabs = x.ToArray() });
        output.Add("config/ModelPartsSettings.json", Json.Write(new { PrefabGroups = groups }));
        output.Add("config/AnimatorLinkSettings.json", Json.Write(Links(book, sources)));

        void Add(string file, byte[] bytes)
        {
            lock (output)
                output.Add("models/looks/" + file, bytes);
        }
    }

    /// <summary>Writes the files of one look, and returns the database entries of its parts.</summary>
    static List<(LookPart, object)> Make(Look look, Action<string, byte[]> add)
    {
        if (look.IsPerson)
        {
            var face = Stills.Face(look);
            add(Stills.FaceOf(look.Id) + ".png", face);
            if (Stills.MarkerOf(look.Id) is { } marker)
                add(marker + ".png", face);
            var figure = Stills.Figure(look);
            add(Stills.FigureOf(look.Id) + ".png", figure);
            if (Stills.PartPlayedBy(look.Id) is { } part)
                add(part + ".png", figure);
        }
        else if (look.Kind == LookKind.Gear)
        {
            add(look.Id + ".png", Stills.Icon(look));
            AddModel(Figure.MakeThing(Figure.ModelOf(look.Id), look));
        }

        var parts = LookPart.Of(look);
        return parts.ConvertAll(part =>
        {
            if (part.CoarseName != null)
                AddPart(part, part.CoarseName, CoarseDetail);
            var kit = AddPart(part, part.Name, 1);
            return (part, Entry(part, kit, parts));
        });

        FigureKit AddPart(LookPart part, string address, float detail)
        {
            var kit = part.Draw(detail);
            var mesh = new PartMesh(address + "_mesh", kit, part.Slot == Slot.Armor ? new() : null, look);
            AddModel(mesh.Model);
            add(address + ".xml", System.Text.Encoding.UTF8.GetBytes(PartTemplate.Write(part, mesh, kit.Fabric)));
            return kit;
        }

        void AddModel(Model model) => add(model.Name + Model.Extension, ModelsStep.FileOf(model));
    }

    static object Entry(LookPart part, FigureKit kit, List<LookPart> ofItsLook)
    {
        var colorSource = part.Look.IsPerson ? Slot.None : part.Bringer ?? Slot.None;
        bool hasArmorMorphs = part.Slot is Slot.Armor or Slot.Cloak or Slot.Collar or Slot.Quiver;
        return new
        {
            AssetKey = part.Name,
            AssetReference = part.Name,
            LodsName = part.CoarseName == null ? [] : new[] { part.CoarseName },
            PrefabType = part.Slot.ToString(),
            AdditionalAssets = ofItsLook
                .Where(x => x.Bringer == part.Slot)
                .Select(x => new { AssetName = x.Name, AssetReference = x.Name }),
            HideParts = kit
                .Hidden.Distinct()
                .Select(x => new
                {
                    PrefabType = x.Slot.ToString(),
                    VisorMode = x.OnlyWhenClosed ? "ShowOnOpenVisor" : "Default",
                }),
            CopyColorFrom = $"{colorSource}",
            MorphArmorType = $"{kit.Fabric}",
            GetMorphIdFrom = $"{(hasArmorMorphs ? Slot.Armor : Slot.None)}",
        };
    }

    static object Links(LookBook book, IReadOnlyList<SourceFile> sources)
    {
        var animators = sources
            .Where(x => Path.GetExtension(x.Path) == AnimationFile.Extension)
            .SelectMany(x => x.ReadText().Split('\n'))
            .Where(line => line.StartsWith("animator ", StringComparison.Ordinal))
            .Select(line => line.Split(' ')[1].Trim())
            .ToHashSet();

        object[] Weapon(string moves) =>
            [Link(moves, MovesPrefix + moves), Link($"{PartTemplate.BareHands}_{moves}", MovesPrefix + moves)];
        return new
        {
            WeaponLinks = ShapeKind.AllMoves.SelectMany(Weapon).Prepend(Link(PartTemplate.BareHands, PlainMoves)),
            MobLinks = book
                .All.Select(look => look.Moves)
                .OfType<string>()
                .Distinct()
                .Select(x => new { MobName = x, DefaultAnimators = Views(MovesPrefix + x) }),
        };

        object Link(string name, string animator) =>
            new
            {
                WeaponsName = name,
                DefaultAnimators = Views(animator),
                AnimatorOverrides = animators.Contains(animator + Female)
                    ? new[] { Views(animator + Female, "Female") }
                    : [],
            };

        object Views(string animator, string name = "")
        {
            if (!animators.Contains(animator))
                throw new ContentException($"content/models/clips has no animator \"{animator}\".");
            return new
            {
                Name = name,
                BattleAnimator = animators.Contains(animator + InBattle) ? animator + InBattle : animator,
                CityAnimator = animator,
                CityWalkingAnimator = animator,
                AvatarAnimator = animator,
                ProfileAnimator = animator,
                LabyrinthAnimator = animator,
                LabyrinthMonsterAnimator = animator,
            };
        }
    }
}
