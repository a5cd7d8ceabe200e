namespace Korvo.ContentBuilder.Models;

using System.Numerics;

/// <summary>
/// The pictures of looks that the tables name by address, and that therefore cannot wait for the photo studio: faces
/// and icons.
/// </summary>
public static class Stills
{
    const int IconSize = 192;
    const int FaceSize = 256;
    const int FigureSize = 384;

    /// <summary>Thinner than that of icons: figures are shown larger.</summary>
    const float FigureInk = 0.009f;

    public static string FaceOf(string id) => "face_" + id;

    /// <param name="id">A person; with "/cross" or another mood behind it, as he speaks in that mood.</param>
    public static string FigureOf(string id) => "figure_" + id.Replace('/', '_');

    /// <summary>The dialogues that the client itself holds name their speakers by the parts that they play.</summary>
    public static string PartPlayedBy(string id) =>
        id switch
        {
            "citizen_mayor" => "char_roland",
            "citizen_blacksmith" => "char_blacksmith_city",
            "citizen_alchemist" => "char_teacher_city_2",
            _ => null,
        };

    /// <summary>The client itself names the face of the one who comes for investments.</summary>
    public static string MarkerOf(string id) =>
        id == "citizen_mayor" ? "master_burgomaster_icon_mini_without_border" : null;

    /// <summary>Head and shoulders, filling the picture down to its lower edge.</summary>
    public static byte[] Face(Look look)
    {
        var m = look.DrawTogether([.. look.Shapes.Where(shape => !ShapeKind.Of(shape).IsHeld)]);
        var bones = Skeleton.Standing(look.Build);
        var view = View(yaw: 18, pitch: 4);
        var head = bones[(int)Bone.Head];
        var centre = Vector3.Transform(Vector3.Transform(new Vector3(0, 0.27f, 0), head), view);
        return new Still(Posed(m, bones, view)).ToPng(
            FaceSize,
            new(centre.X, centre.Y),
            1.16f * look.Build.Size * look.Build.Head
        );
    }

    /// <summary>In any mood he is as large and stands in the same place.</summary>
    public static byte[] Figure(Look look)
    {
        var view = View(yaw: 20, pitch: 6);
        var (centre, width) = new Still(Standing(look with { Feeling = Feeling.Own }, view), FigureInk).Frame;
        return new Still(Standing(look, view), FigureInk).ToPng(FigureSize, centre, width);
    }

    public static MeshKit.Corner[] Standing(Look look, Matrix4x4 place) =>
        Posed(look.DrawTogether(look.Shapes), Skeleton.Standing(look.Build, look.Feeling), place);

    /// <summary>Somebody with a weapon or more in his hands.</summary>
    public static MeshKit.Corner[] Armed(Look look, Matrix4x4 place, params Look[] gear)
    {
        var bones = Skeleton.Standing(look.Build);
        return
        [
            .. Standing(look, place),
            .. gear.SelectMany(held => Posed(held.DrawTogether(held.Shapes), bones, place)),
        ];
    }

    /// <summary>
    /// What is held lies across the picture as it was drawn; what is worn stands as on its wearer, armour without arms
    /// and legs.
    /// </summary>
    public static byte[] Icon(Look look)
    {
        var kind = ShapeKind.Of(look.Shapes[0]);
        var m = look.DrawTogether(kind.IsHeld ? look.Shapes[..1] : look.Shapes);
        if (ShapeKind.WordOf(look.Shapes[0]) is "staff" or "spear")
            ShortenShaft(m);
        if (kind.IsHeld)
            return new Still(
                Posed(m, null, m.IconView ?? View(yaw: 20, pitch: 8, roll: kind.Slot == Slot.Shield ? 0 : -45))
            ).ToPng(IconSize);

        bool isArmour = ShapeKind.WordOf(look.Shapes[0]) == ShapeKind.Body;
        var view = m.IconView ?? View(yaw: kind.Slot == Slot.Cloak ? 160 : 24, pitch: 12);
        var corners = Posed(m, Skeleton.Standing(new()), view);
        if (isArmour)
            corners =
            [
                .. corners.Where(x => (Bone)x.Bone is Bone.Hips or Bone.Chest or Bone.ArmL or Bone.ArmR or Bone.Cloak),
            ];
        return new Still(corners).ToPng(IconSize);
    }

    /// <summary>Turns a thing before the eye, which looks at it from +z; in degrees.</summary>
    public static Matrix4x4 View(float yaw, float pitch, float roll = 0) =>
        Matrix4x4.CreateRotationY(float.DegreesToRadians(yaw))
        * Matrix4x4.CreateRotationX(float.DegreesToRadians(pitch))
        * Matrix4x4.CreateRotationZ(float.DegreesToRadians(roll));

    /// <summary>Something that is on no bones.</summary>
    public static Still Seen(ReadOnlySpan<MeshKit.Corner> corners, Matrix4x4 view)
    {
        var seen = corners.ToArray();
        foreach (ref var corner in seen.AsSpan())
        {
            corner.At = Vector3.Transform(corner.At, view);
            corner.Normal = Vector3.TransformNormal(corner.Normal, view);
        }
        return new(seen);
    }

    /// <summary>At full length, the head by which it is known would be a speck.</summary>
    static void ShortenShaft(FigureKit m)
    {
        const float head = 0.35f;
        foreach (ref var corner in m.Corners)
            if (corner.At.Y < head)
                corner.At.Y = head + (corner.At.Y - head) * 0.4f;
    }

    static MeshKit.Corner[] Posed(FigureKit m, Matrix4x4[] bones, Matrix4x4 view)
    {
        var corners = m.Corners.ToArray();
        var smooth = KitModel.SmoothNormals(m);
        for (int i = 0; i < corners.Length; i++)
        {
            ref var corner = ref corners[i];
            var place = bones == null ? view : bones[corner.Bone] * view;
            corner.At = Vector3.Transform(corner.At, place);
            corner.Normal = Vector3.Normalize(
                Vector3.TransformNormal(corner.IsSoft ? smooth[i] : corner.Normal, place)
            );
        }
        return corners;
    }
}
