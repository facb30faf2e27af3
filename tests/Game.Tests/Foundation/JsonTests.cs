using System.Text.Json;
using System.Text.Json.Serialization;
using Fernwick;

namespace Game.Tests;

public class JsonTests
{
    sealed class Save
    {
        public int number = 7;
        public long ticks;
        public float share = 0.1f;
        public bool flag;
        public string? text;
        public PieceColorType color = PieceColorType.Blue;
        public Coord cell = new(3, -4);
        public List<int>? counts;
        public DayType[] days = [DayType.Monday, DayType.Friday];
        public Inner? inner;
        public List<Inner> inners = [];
        [JsonIgnore] public Dictionary<int, int> cache = [];
    }

    sealed class Inner
    {
        public string name = "new";
        public List<string>? tags;
    }

    [JsonDerivedType(typeof(Apple), "Fruit.Apple")]
    [JsonDerivedType(typeof(Pear), "Fruit.Pear")]
    abstract class Fruit
    {
        public int weight;
    }

    sealed class Apple : Fruit
    {
        public DayType picked;
        public long seen;
    }

    sealed class Pear : Fruit
    {
        public List<Fruit>? beside;
        public Coord cell;
    }

    sealed class Grape : Fruit;

    [Fact]
    public void Absent_values_are_stored_as_empty_ones() => Assert.Equal(
        """{"number":7,"ticks":0,"share":0.1,"flag":false,"text":"","color":4,"cell":{"x":3,"y":-4},"counts":[],"days":[2,6],"inner":""" +
        """{"name":"new","tags":[]},"inners":[]}""",
        Json.ObjectToJson(new Save()));

    sealed class Chain
    {
        public int link = 1;
        public Chain? next;
    }

    [Fact]
    public void A_record_that_contains_its_own_type_can_be_stored() =>
        Assert.Equal(1, Json.JsonToObject<Chain>(Json.ObjectToJson(new Chain { next = new() }))!.next!.next!.link);

    [Fact]
    public void A_record_comes_back_as_it_was_stored()
    {
        var save = new Save
        {
            number = int.MinValue,
            ticks = long.MaxValue,
            share = float.Epsilon,
            flag = true,
            text = "„Äpfel\" \u2028 \n <b>&+</b> 🍏",
            counts = [1, -2],
            inner = new() { name = "a", tags = ["x", ""] },
            inners = [new(), new() { name = "" }],
        };
        var text = Json.ObjectToJson(save);
        Assert.Equal(text, Json.ObjectToJson(Json.JsonToObject<Save>(text)));
        Assert.Equal(text, Json.ObjectToJson(Json.JsonToObject<Save>(Json.ObjectToJson(save, pretty: true))));
    }

    [Fact]
    public void Old_saves_stay_readable_when_records_gain_and_lose_fields()
    {
        var save = Json.JsonToObject<Save>("""{ "gone": {"a": [1]}, "share": 2, "number": 1, "inner": null }""")!;
        Assert.Equal((1, 2f, PieceColorType.Blue, 2), (save.number, save.share, save.color, save.days.Length));
    }

    [Fact]
    public void A_number_that_JSON_cannot_hold_is_saved_as_0() =>
        Assert.Contains("\"share\":0,", Json.ObjectToJson(new Save { share = float.NaN }));

    [Theory]
    [InlineData("""{"number":1""")]
    [InlineData("""{"number":"x"}""")]
    [InlineData("""{"number":1}}""")]
    [InlineData("""{"ticks":"99999999999999999999"}""")]
    [InlineData("""{"days":{"a":1}}""")]
    [InlineData("""[1]""")]
    [InlineData("garbage")]
    public void A_damaged_text_always_throws_a_JsonException(string text) => Assert.Throws<JsonException>(() => Json.JsonToObject<Save>(text));

    [Fact]
    public void JSON_with_type_hints_names_every_class()
    {
        Fruit pear = new Pear { weight = 2, cell = new(1, 2),
            beside = [new Apple { picked = DayType.Sunday, seen = 637_000_000_000_000_001 }, new Pear()] };
        const string text =
            """{"__type":"Fruit.Pear","weight":2,"beside":[{"__type":"Fruit.Apple","weight":0,"picked":"Sunday","seen":"637000000000000001"},""" +
            """{"__type":"Fruit.Pear","weight":0,"beside":null,"cell":{"__type":"Coord","x":0,"y":0}}],"cell":{"__type":"Coord","x":1,"y":2}}""";
        Assert.Equal(text, Json.ObjectToJsonWithTypeHintName(pear));
        Assert.Equal(text, Json.ObjectToJsonWithTypeHintName(Json.JsonToObjectWithTypeHintName<Fruit>(text)!));
    }

    [Fact]
    public void Old_saves_may_name_a_class_together_with_its_assembly() =>
        Assert.IsType<Pear>(Json.JsonToObject<Fruit>("""{"__type":"Fruit.Pear, Orchard","weight":2}"""));

    /// <summary>Only classes named by `JsonDerivedType` are saved under a fixed name. All others may be renamed in the code.</summary>
    [Fact]
    public void A_class_without_derived_types_may_be_renamed() =>
        Assert.Equal(3, Json.JsonToObjectWithTypeHintName<Inner>("""{"__type":"Shed+Outer","name":"new","tags":["a","b","c"]}""")!.tags!.Count);

    /// <summary>Prizes were stored as numbers once.</summary>
    [Fact]
    public void A_field_whose_type_has_changed_does_not_damage_a_save() =>
        Assert.Equal(7, Json.JsonToObject<PlayerRecord>("""{"prizesAsCoins":[224],"level":7}""")!.level);

    [Fact]
    public void A_type_hint_may_follow_other_members() =>
        Assert.IsType<Apple>(Json.JsonToObjectWithTypeHintName<Fruit>("""{"weight":1,"__type":"Fruit.Apple"}"""));

    [Theory]
    [InlineData("System.Diagnostics.Process, System")]
    [InlineData("Fernwick.Numbers")]
    [InlineData("Fruit")]       // abstract
    [InlineData("Grape")]       // a fruit, but not on the list
    [InlineData("")]
    public void A_type_hint_only_creates_types_on_the_list(string name)
    {
        Assert.Throws<JsonException>(() => Json.JsonToObjectWithTypeHintName<Fruit>($$"""{"__type":"{{name}}","weight":1}"""));
        Assert.IsType<Save>(Json.JsonToObjectWithTypeHintName<Save>($$"""{"__type":"{{name}}"}"""));
        Assert.Throws<JsonException>(() => Json.JsonToObjectWithTypeHintName<Pear>($$"""{"beside":[{"__type":"{{name}}"}]}"""));
    }
}
