using Generator;

// Makes the textures, models and sounds of Lantern Court. Run by hand from the root of the repository:
//   dotnet run --project game/generator [textures|models|sounds]
var game = Path.GetFullPath("game");
var textures = Path.Combine(game, "textures");
if (args.Contains("models")) ModelFiles.Write(Path.Combine(game, "models"));
if (args.Contains("sounds")) SoundFiles.Write(Path.Combine(game, "sounds"));
if (args.Contains("textures")) TextureFiles.Write(textures);
if (args.Contains("draft")) Draft.Run(textures, args[1], args[2]);
if (args.Contains("look"))
{
    var model = args[1] switch
    {
        "stone" => Lanterns.Stone(),
        "hanging" => Lanterns.Hanging(),
        "post" => Lanterns.Post(),
        "gate" => Gate.Build(),
        "floating" => Lanterns.Floating(),
        "pagoda" => Distance.Pagoda(),
        "hills" => Distance.Hills(),
        "bed" => Grounds.Bed(),
        "pond" => Grounds.Pond(),
        "court" => Grounds.Court(),
        "bench" => Furniture.Bench(),
        "tea" => Furniture.TeaTable(),
        "wall" => Walls.Plain("wall", 0f),
        "moon" => Walls.Moon(),
        "corner" => Walls.Corner(),
        "rock" => Stones.Rock("rock", new Vector3(1.6f, 1.1f, 1.2f), 4),
        "pine" => Plants.Pine(),
        "maple" => Plants.MapleTree(),
        "bamboo" => Plants.Bamboo(),
        "grass" => Plants.Grass(),
        "fallen" => Plants.FallenLeaves(),
        _ => throw new ArgumentException(args[1]),
    };
    model.Smooth();
    model.Occlude(1.5f);
    Console.WriteLine(model.Facets.Count);
    var box = new Bounds(model.Facets[0].A.Position, Vector3.Zero);
    foreach (var f in model.Facets) { box.Enclose(f.A.Position); box.Enclose(f.B.Position); box.Enclose(f.C.Position); }
    var stage = new Stage(textures);
    stage.Add(model, Matrix4.Identity, new Vector3(1f, 0.75f, 0.45f));
    var floor = new Model("floor") { Finish = Finish.Paving };
    floor.Sheet(1, 1, (u, v) => new Corner(new Vector3(u * 40 - 20, box.Min.Y, v * 40 - 20), new Vector2(u, v) * 40f));
    floor.Smooth();
    stage.Add(floor);
    var size = box.Size.Length();
    var angle = args.Length > 2 ? float.Parse(args[2]) : 25f;
    var pitch = args.Length > 3 ? float.Parse(args[3]) : 12f;
    var zoom = args.Length > 4 ? float.Parse(args[4]) : 1f;
    var eye = box.Center + Vector3.Transform(new Vector3(0, 0, -size * 1.7f * zoom), Rotations.Euler(pitch, angle, 0));
    if (eye.Y < box.Min.Y + 0.1f) eye.Y = box.Min.Y + 0.1f;
    stage.Shoot($"/tmp/look-{args[1]}.png", eye, box.Center, 35f, 700, 600, 2);
}
