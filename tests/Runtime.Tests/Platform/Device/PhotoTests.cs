using System.Buffers.Binary;
using System.IO.Hashing;
using Player.Device;
using SkiaSharp;
using ImagePicker = Brennik.ImagePicker;
using ImageTool = Brennik.ImageTool;

namespace Runtime.Tests.Platform.Device;

public sealed class PhotoTests : DeviceTest
{
    private static string Photos => Directory.CreateDirectory(Path.Combine(User, "photos")).FullName;

    [Fact]
    public void Each_saved_photo_takes_a_free_name_and_each_request_gets_its_own_answer()
    {
        var heard = new List<string>();
        var photo = Path.Combine(User, "shot.png");
        File.WriteAllText(Path.Combine(Photos, "shot.png"), "precious");
        File.WriteAllText(photo, "picture");
        ImageTool.AddToPhoto(photo, (ok, _) => heard.Add($"first {ok}"));
        ImageTool.AddToPhoto(photo, (ok, _) => heard.Add($"second {ok}"));
        ImageTool.AddToPhoto(Path.Combine(User, "missing.png"), (ok, _) => heard.Add($"third {ok}"));
        ImageTool.RequestPhotoPurview((ok, _) => heard.Add($"fourth {ok}"));
        Settle();
        Assert.Equal(["first True", "second True", "third False", "fourth True"], heard);
        Assert.Equal("precious", File.ReadAllText(Path.Combine(Photos, "shot.png")));
        Assert.Equal(["shot (2).png", "shot (3).png", "shot.png"], Directory.GetFiles(Photos).Select(Path.GetFileName).Order(StringComparer.Ordinal));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_picked_image_comes_in_two_sizes_and_keeps_its_paths(bool asObjects)
    {
        DeviceSettings.Current.PicksAreObjects = asObjects;
        Assert.Equal((null, null), Pick());
        WriteImage("a.png", new SKBitmap(300, 150));
        var (first, scaled) = Pick();
        using var large = SKBitmap.Decode(first);
        using var small = SKBitmap.Decode(scaled);
        Assert.Equal((100, 50, 20, 10), (large.Width, large.Height, small.Width, small.Height));
        // It was transparent.
        Assert.Equal(SKColors.White, large.GetPixel(50, 25));
        Assert.NotEqual(first, Pick().Path);
    }

    /// <summary>The stored image is red at the left, green at the top right and blue at the bottom right.</summary>
    [Theory]
    [InlineData(1, "RG/RB")]
    [InlineData(2, "GR/BR")]
    [InlineData(3, "BR/GR")]
    [InlineData(4, "RB/RG")]
    [InlineData(5, "RR/GB")]
    [InlineData(6, "RR/BG")]
    [InlineData(7, "BG/RR")]
    [InlineData(8, "GB/RR")]
    public void Photos_stand_the_way_that_the_camera_was_held(byte orientation, string expected)
    {
        var stored = new SKBitmap(64, 32);
        using (var canvas = new SKCanvas(stored))
        {
            canvas.Clear(SKColors.Red);
            canvas.DrawRect(32, 0, 32, 16, new SKPaint { Color = SKColors.Lime });
            canvas.DrawRect(32, 16, 32, 16, new SKPaint { Color = SKColors.Blue });
        }
        var jpeg = stored.Encode(SKEncodedImageFormat.Jpeg, 100).ToArray();
        byte[] exif = [0xFF, 0xE1, 0, 34, .. "Exif\0\0MM\0*"u8, 0, 0, 0, 8, 0, 1, 0x01, 0x12, 0, 3, 0, 0, 0, 1, 0, orientation, 0, 0, 0, 0, 0, 0];
        var path = Path.Combine(Photos, "phone.jpg");
        File.WriteAllBytes(path, [.. jpeg[..2], .. exif, .. jpeg[2..]]);

        using var photo = Photo.Open(path);
        char Corner(int x, int y) => photo.GetPixel(photo.Width * x / 4, photo.Height * y / 4) switch
        {
            { Red: > 200 } => 'R',
            { Green: > 200 } => 'G',
            _ => 'B',
        };
        Assert.Equal(expected, $"{Corner(1, 1)}{Corner(3, 1)}/{Corner(1, 3)}{Corner(3, 3)}");
        Assert.Equal(orientation < 5, photo.Width > photo.Height);

        // So do other pictures. The first row of a texture is the bottom one.
        var file = File.ReadAllBytes(path);
        var texture = ImageFile.Decode(file, isPicture: true)!;
        Assert.Equal((photo.Width, photo.Height), (texture.Width, texture.Height));
        Assert.Equal((photo.Width, photo.Height), ImageFile.Check(file, isPicture: true));
        var topRow = texture.Rgba[^(texture.Width * 4)..];
        Assert.Equal(photo.GetPixel(photo.Width - 1, 0), new SKColor(topRow[^4], topRow[^3], topRow[^2]));
        Assert.Equal(photo.GetPixel(0, photo.Height - 1), new SKColor(texture.Rgba[0], texture.Rgba[1], texture.Rgba[2]));
    }

    [Fact]
    public void The_player_chooses_among_the_photos_newest_first()
    {
        string? chosen = null;
        WriteImage("old.png", new SKBitmap(40, 40));
        WriteImage("new.png", new SKBitmap(40, 40));
        File.SetLastWriteTimeUtc(Path.Combine(Photos, "old.png"), new DateTime(2020, 1, 1));
        File.WriteAllText(Path.Combine(Photos, "notes.txt"), "");
        void Choose() => Player.Device.ImagePicker.Choose(Photos, Photo.List(Photos), path => chosen = Path.GetFileName(path));
        Choose();
        NoticeDialog();
        GuiUser.Press(Key.Return);
        Assert.Equal("new.png", chosen);
        Choose();
        NoticeDialog();
        var folder = GuiUser.Find(Photos);
        GuiUser.Click(new System.Numerics.Vector2(folder.X + 180f, folder.Max.Y + 60f));
        GuiUser.Click("Use it");
        Assert.Equal("old.png", chosen);
        Choose();
        NoticeDialog();
        GuiUser.Click("Cancel");
        Assert.Null(chosen);
    }

    [Fact]
    public void A_photo_that_is_too_large_is_answered_too()
    {
        // A PNG file begins with its size, behind which is a checksum.
        var png = new SKBitmap(8, 8).Encode(SKEncodedImageFormat.Png, 100).ToArray();
        "\0\u0001\0\0\0\u0001\0\0"u8.CopyTo(png.AsSpan(16));
        BinaryPrimitives.WriteUInt32BigEndian(png.AsSpan(29), Crc32.HashToUInt32(png.AsSpan(12, 17)));
        File.WriteAllBytes(Path.Combine(Photos, "huge.png"), png);
        Assert.Equal((null, null), Pick());
        Assert.Null(Photo.Thumbnail(Path.Combine(Photos, "huge.png"), 10));
    }

    private static (string? Path, string? Scaled) Pick()
    {
        (string?, string?)? picked = null;
        ImagePicker.PickFromPhoto(100, 20, (path, scaled) => picked = (path, scaled));
        RunUntil(() => picked is not null);
        return picked!.Value;
    }

    private void WriteImage(string name, SKBitmap image)
    {
        using var file = File.Create(Path.Combine(Photos, name));
        image.Encode(file, SKEncodedImageFormat.Png, 100);
    }
}
