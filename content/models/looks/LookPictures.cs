namespace Korvo.ContentBuilder.Models;

using System.Numerics;

/// <summary>
/// Renders the portraits and icons of looks that tables refer to by address. They must exist before the game runs, so
/// its photo studio cannot take them.
/// </summary>
public static class LookPictures
{
    const int IconSize = 192;
    const int FaceSize = 256;
    const int FigureSize = 384;

    /// <summary>The width of the outline. It is thinner than that of icons, because figures are shown larger.</summary>
    const float FigureOutlineWidth = 0.009f;

    public static string GetPortraitName(string id) => "face_" + id;

    /// <param name="id">The id of a person, optionally with a feeling, as in "hero_1/cross".</param>
    public static string GetFigureName(string id) => "figure_" + id.Replace('/', '_');

    /// <summary>Returns the name that dialogues in the client's code use for this person, or null.</summary>
    public static string GetDialogueRole(string id) =>
        id switch
        {
            "citizen_mayor" => "char_roland",
            "citizen_blacksmith" => "char_blacksmith_city",
            "citizen_alchemist" => "char_teacher_city_2",
            _ => null,
        };

    /// <summary>Returns the icon that the client uses for the person who offers investments, or null.</summary>
    public static string GetInvestmentIcon(string id) =>
        id == "citizen_mayor" ? "master_burgomaster_icon_mini_without_border" : null;

    /// <summary>Renders the head and shoulders, which fill the picture down to its lower edge.</summary>
    public static byte[] RenderPortrait(Look look)
    {
        var m = look.DrawCombined([.. look.Shapes.Where(shape => !ShapeKind.Find(shape).IsHeld)]);
        var bones = Skeleton.GetStandingPose(look.Proportions);
        var view = CreateView(yaw: 18, pitch: 4);
        var head = bones[(int)Bone.Head];
        var centre = Vector3.Transform(Vector3.Transform(new Vector3(0, 0.27f, 0), head), view);
        return new PictureRenderer(ApplyPose(m, bones, view)).ToPng(
            FaceSize,
            new(centre.X, centre.Y),
            1.16f * look.Proportions.Size * look.Proportions.Head
        );
    }

    /// <summary>Renders a standing figure. Its size and position are the same for each feeling.</summary>
    public static byte[] RenderFigure(Look look)
    {
        var view = CreateView(yaw: 20, pitch: 6);
        var (centre, width) = new PictureRenderer(
            PoseFigure(look with { Feeling = Feeling.Default }, view),
            FigureOutlineWidth
        ).VisibleArea;
        return new PictureRenderer(PoseFigure(look, view), FigureOutlineWidth).ToPng(FigureSize, centre, width);
    }

    public static MeshKit.Corner[] PoseFigure(Look look, Matrix4x4 place) =>
        ApplyPose(look.DrawCombined(look.Shapes), Skeleton.GetStandingPose(look.Proportions, look.Feeling), place);

    /// <summary>Returns the triangles of a standing figure that holds items.</summary>
    public static MeshKit.Corner[] PoseArmedFigure(Look look, Matrix4x4 place, params Look[] gear)
    {
        var bones = Skeleton.GetStandingPose(look.Proportions);
        return
        [
            .. PoseFigure(look, place),
            .. gear.SelectMany(held => ApplyPose(held.DrawCombined(held.Shapes), bones, place)),
        ];
    }

    /// <summary>
    /// Renders the icon of an item. Held items lie diagonally. Worn ones are placed as on a figure, but armour has no
    /// forearms and legs.
    /// </summary>
    public static byte[] RenderIcon(Look look)
    {
        var kind = ShapeKind.Find(look.Shapes[0]);
        var m = look.DrawCombined(kind.IsHeld ? look.Shapes[..1] : look.Shapes);
        if (ShapeKind.GetPrefix(look.Shapes[0]) is "staff" or "spear")
            ShortenShaft(m);
        if (kind.IsHeld)
            return new PictureRenderer(
                ApplyPose(
                    m,
                    null,
                    m.IconView ?? CreateView(yaw: 20, pitch: 8, roll: kind.Slot == Slot.Shield ? 0 : -45)
                )
            ).ToPng(IconSize);

        bool isArmour = ShapeKind.GetPrefix(look.Shapes[0]) == ShapeKind.Body;
        var view = m.IconView ?? CreateView(yaw: kind.Slot == Slot.Cloak ? 160 : 24, pitch: 12);
        var corners = ApplyPose(m, Skeleton.GetStandingPose(new()), view);
        if (isArmour)
            corners =
            [
                .. corners.Where(x => (Bone)x.Bone is Bone.Hips or Bone.Chest or Bone.ArmL or Bone.ArmR or Bone.Cloak),
            ];
        return new PictureRenderer(corners).ToPng(IconSize);
    }

    /// <summary>Rotates an object for a picture, which is seen from +z. All angles are in degrees.</summary>
    public static Matrix4x4 CreateView(float yaw, float pitch, float roll = 0) =>
        Matrix4x4.CreateRotationY(float.DegreesToRadians(yaw))
        * Matrix4x4.CreateRotationX(float.DegreesToRadians(pitch))
        * Matrix4x4.CreateRotationZ(float.DegreesToRadians(roll));

    /// <summary>Creates a renderer for an object without bones.</summary>
    public static PictureRenderer CreateRenderer(ReadOnlySpan<MeshKit.Corner> corners, Matrix4x4 view)
    {
        var seen = corners.ToArray();
        foreach (ref var corner in seen.AsSpan())
        {
            corner.Position = Vector3.Transform(corner.Position, view);
            corner.Normal = Vector3.TransformNormal(corner.Normal, view);
        }
        return new(seen);
    }

    /// <summary>Shortens a long shaft, because the head of the weapon would be too small in the icon.</summary>
    static void ShortenShaft(FigureKit m)
    {
        const float head = 0.35f;
        foreach (ref var corner in m.Corners)
            if (corner.Position.Y < head)
                corner.Position.Y = head + (corner.Position.Y - head) * 0.4f;
    }

    static MeshKit.Corner[] ApplyPose(FigureKit m, Matrix4x4[] bones, Matrix4x4 view)
    {
        var corners = m.Corners.ToArray();
        var smooth = MeshKitExport.GetSmoothNormals(m);
        for (int i = 0; i < corners.Length; i++)
        {
            ref var corner = ref corners[i];
            var place = bones == null ? view : bones[corner.Bone] * view;
            corner.Position = Vector3.Transform(corner.Position, place);
            corner.Normal = Vector3.Normalize(
                Vector3.TransformNormal(corner.IsSmooth ? smooth[i] : corner.Normal, place)
            );
        }
        return corners;
    }
}
