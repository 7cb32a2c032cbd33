---@meta
-- Everything that a game's scripts can use, as Lua Language Server annotations. Don't edit: tools/script-reference writes this file
-- from the bindings, behind src/Scripting.Reference/base.lua, which describes what is implemented in Lua.

---A C# array or list. Its indices start at 0; `iter(list)` walks it.
---@class List<T>: { [integer]: T, Count: integer }

---A C# event: `object.Changed = object.Changed + handler` subscribes, `- handler` unsubscribes.
---@class Event
---@operator add(function): Event
---@operator sub(function): Event

---True for nil and for engine objects that were destroyed.
---@return boolean
function is_null(value) end

---The class of an object; a class is its own. Functions that ask for a type take it.
---@generic T
---@param value T
---@return T
function typeof(value) end

---The class of a C# type that has no global name.
---@generic T
---@param fullName `T`
---@return T
function reflect(fullName) end

---Iterates over a table, or over a C# array, list or dictionary, by key and value.
function iter(collection) end

function print_log(...) end
function print_warning(...) end
function print_error(...) end

---Functions that are called every frame.
---@class Beat
local Beat = {}

---Adds a function; it gets the owner as its argument.
function Beat:Add(f, owner) end
function Beat:Remove(f, owner) end

UpdateBeat, LateUpdateBeat, FixedUpdateBeat = Beat, Beat, Beat

---The clocks of `Engine.Time`; those of the running beat are read without a call into C#.
---@type Engine.Time
Time = {}

---Coroutines that wait for the game.
Wait = {}

---Runs a function as a coroutine, up to its first wait.
---@return thread
function Wait.Run(f, ...) end

---Cancels a waiting coroutine.
function Wait.Stop(coroutine) end

---Waits for a wait object, an operation or a routine, and returns it.
---@generic T
---@param what T
---@return T
function Wait.For(what) end

---Waits in game time, which stands still while the time scale is 0.
function Wait.Seconds(seconds) end
function Wait.Frame() end
function Wait.PhysicsStep() end
function Wait.EndOfFrame() end

---@class Vector2
---@field x number
---@field y number
---@operator add(Vector2): Vector2
---@operator sub(Vector2): Vector2
---@operator mul(number|Vector2): Vector2
---@operator div(number): Vector2
---@operator unm: Vector2
---@field New fun(x?: number, y?: number): Vector2
---@field Copy fun(self: Vector2): Vector2
---@field Dot fun(a: Vector2, b: Vector2): number
---@field Lerp fun(a: Vector2, b: Vector2, fraction: number): Vector2
---@field Length fun(self: Vector2): number
---@field LengthSquared fun(self: Vector2): number
---@field Normalized fun(self: Vector2): Vector2
---@field Distance fun(a: Vector2, b: Vector2): number
---@field Angle fun(a: Vector2, b: Vector2): number
Vector2 = {}

---@class Vector3
---@field x number
---@field y number
---@field z number
---@operator add(Vector3): Vector3
---@operator sub(Vector3): Vector3
---@operator mul(number|Vector3): Vector3
---@operator div(number): Vector3
---@operator unm: Vector3
---@field New fun(x?: number, y?: number, z?: number): Vector3
---@field Copy fun(self: Vector3): Vector3
---@field Dot fun(a: Vector3, b: Vector3): number
---@field Lerp fun(a: Vector3, b: Vector3, fraction: number): Vector3
---@field Length fun(self: Vector3): number
---@field LengthSquared fun(self: Vector3): number
---@field Normalized fun(self: Vector3): Vector3
---@field Distance fun(a: Vector3, b: Vector3): number
---@field Angle fun(a: Vector3, b: Vector3): number
---@field Cross fun(a: Vector3, b: Vector3): Vector3
---@field ProjectOnPlane fun(self: Vector3, normal: Vector3): Vector3
Vector3 = {}

---@class Vector4
---@field x number
---@field y number
---@field z number
---@field w number
---@operator add(Vector4): Vector4
---@operator sub(Vector4): Vector4
---@operator mul(number|Vector4): Vector4
---@operator div(number): Vector4
---@operator unm: Vector4
---@field New fun(x?: number, y?: number, z?: number, w?: number): Vector4
---@field Copy fun(self: Vector4): Vector4
---@field Dot fun(a: Vector4, b: Vector4): number
---@field Lerp fun(a: Vector4, b: Vector4, fraction: number): Vector4
---@field Length fun(self: Vector4): number
---@field LengthSquared fun(self: Vector4): number
---@field Normalized fun(self: Vector4): Vector4
---@field Distance fun(a: Vector4, b: Vector4): number
---@field Angle fun(a: Vector4, b: Vector4): number
Vector4 = {}

---@class Color
---@field r number
---@field g number
---@field b number
---@field a number
---@operator add(Color): Color
---@operator sub(Color): Color
---@operator mul(number|Color): Color
---@operator div(number): Color
---@operator unm: Color
---@field New fun(r?: number, g?: number, b?: number, a?: number): Color
---@field Copy fun(self: Color): Color
---@field Dot fun(a: Color, b: Color): number
---@field Lerp fun(a: Color, b: Color, fraction: number): Color
Color = {}

---@class Quaternion
---@field x number
---@field y number
---@field z number
---@field w number
---@operator mul(Quaternion): Quaternion
---@operator mul(Vector3): Vector3
---@field New fun(x?: number, y?: number, z?: number, w?: number): Quaternion
---@field Copy fun(self: Quaternion): Quaternion
---@field Dot fun(a: Quaternion, b: Quaternion): number
---@field Lerp fun(a: Quaternion, b: Quaternion, fraction: number): Quaternion
---@field Unit fun(self: Quaternion): Quaternion
---@field Inverse fun(self: Quaternion): Quaternion
---@field AngleAxis fun(degrees: number, axis: Vector3): Quaternion
---@field Euler fun(x: number, y: number, z: number): Quaternion
---@field Look fun(forward: Vector3, up?: Vector3): Quaternion
---@field FromTo fun(from: Vector3, to: Vector3): Quaternion
---@field ToEuler fun(self: Quaternion): Vector3
---@field Angle fun(a: Quaternion, b: Quaternion): number
---@field Slerp fun(a: Quaternion, b: Quaternion, fraction: number): Quaternion
Quaternion = {}

---The header of an accordion: a toggle that opens and closes a section beside it in a vertical layout.
---@class AccordionElement : Engine.UI.Toggle
AccordionElement = {}

---Opens or closes the section again, as after its children have changed.
function AccordionElement:Refresh() end

---Describes an effect on a node of a model. It only holds data: the scripts load and play the effect.
---@class ActorAttachEffect : Engine.Behaviour
---@field playOnAwake boolean
---@field EffectAsset AssetID
---@field AttachTransform Engine.Transform?
---@field SetPosition Vector3
---@field Scale Vector3
ActorAttachEffect = {}

---Has no effect; scripts still call it.
function ActorAttachEffect:PlayEffect() end

---Has no effect; scripts still call it.
function ActorAttachEffect:StopEffect() end

---Lists a character's attach points, and keeps the character on the seat of its mount.
---@class ActorAttachment : Engine.Behaviour
---@field Prof integer # The character's profession. Read-only.
ActorAttachment = {}

---The attach point of this number, or the character's own transform for a number outside the list.
---@param index integer
---@return Engine.Transform?
function ActorAttachment:GetAttachPoint(index) end

---@return boolean
function ActorAttachment:HasMount() end

---@return Engine.GameObject?
function ActorAttachment:GetMount() end

---Sets whether dismounting fires the trigger "MountDown".
---@param enable boolean
function ActorAttachment:SetMountUpTriggerEnable(enable) end

---@param mount Engine.GameObject
---@param isPartner boolean # A passenger doesn't drive the mount's animator.
---@param pointKey string # The name of the seat node; the mount's root stands in for an unknown one.
function ActorAttachment:AddMount(mount, isPartner, pointKey) end

---Like `AddMount`, but the character stands on the seat and the mount animates by itself.
---@param mount Engine.GameObject
---@param isPartner boolean
---@param pointKey string
function ActorAttachment:AddFightMount(mount, isPartner, pointKey) end

function ActorAttachment:RemoveMount() end

---Moves the rider towards the seat, or back to the ground, for one frame: 1 glides at the height it started from, 2 moves fast, 3 arrives at once. Call it every frame while the jump lasts.
---@param state integer
function ActorAttachment:JumpUp(state) end

---Flashes the rim light of every `BrennikRenderer` of a model, through keywords and property blocks.
---@class ActorBlinker : Engine.Behaviour
---@field FadeIn number # The prefab's rise time in seconds, which scripts pass to `Blink`. Read-only.
---@field FadeHold number # Read-only.
---@field FadeOut number # Read-only.
ActorBlinker = {}

---Starts a blink, or restarts the one that is running.
---@param fadeIn number
---@param fadeHold number
---@param fadeOut number
function ActorBlinker:Blink(fadeIn, fadeHold, fadeOut) end

---Turns the scripts' combat events into a model's projectiles and hit effects, and forwards switches to its triggers.
---@class ActorController : Engine.Behaviour
---@field beHurtEffecct AssetID
---@field beHurtPosition Engine.Transform? # Where the be-hurt effect goes; null is the model's root.
---@field beHurtAttach boolean
---@field Projectiles List<ActorController.ProjectileData> # Read-only.
---@field Hurts List<ActorController.HurtData> # Read-only.
---@field Target Engine.Transform?
---@field IsMainRole boolean
ActorController = {}

---@param enable boolean
function ActorController:EnableEffect(enable) end

---@param enable boolean
function ActorController:EnableHalt(enable) end

---@param enable boolean
function ActorController:EnableCameraShake(enable) end

---@param enable boolean
function ActorController:EnableCameraFOV(enable) end

---@param enable boolean
function ActorController:EnableSceneFade(enable) end

---@param enable boolean
function ActorController:EnableFootsteps(enable) end

function ActorController:StopEffects() end

---Scripts may call this; it has no effect. The flash on a hit is the blinker component's.
function ActorController:Blink() end

---Shows an action's hurt effect and its series of hit effects on a target, and reports each hit.
---@param skillAction string
---@param root Engine.Transform?
---@param hurtPoint Engine.Transform?
---@param perHit (fun())?
function ActorController:PlayHurtShow(skillAction, root, hurtPoint, perHit) end

---Splits an action's damage at random between its hits, and reports each fraction in its time. They add up to 1.
---@param skillAction string
---@param perHit (fun(obj: number))?
function ActorController:PlayHurt(skillAction, perHit) end

---Shows the model's own effect for being hit.
function ActorController:PlayBeHurt() end

---Launches the projectile of an action at the hurt point. Without one, the hit is reported at once.
---@param action string
---@param root Engine.Transform?
---@param hurtPoint Engine.Transform?
---@param hited (fun())?
function ActorController:PlayProjectile(action, root, hurtPoint, hited) end

do
---What a skill action shows on its target: a hurt effect once, and a hit effect for each hit.
---@class ActorController.HurtData
---@field Action string?
---@field HurtEffect AssetID
---@field HurtPosition integer
---@field HurtRotation integer
---@field HitCount integer # 0 or less is a single undivided hit.
---@field HitInterval number # Seconds between hits.
---@field HitEffect AssetID
---@field HitPosition integer
---@field HitRotation integer
local class = {}
end

do
---The projectile of a skill action.
---@class ActorController.ProjectileData
---@field Action string?
---@field HurtPosition integer # Prefabs store this; a projectile always flies to the hurt point.
---@field Projectile AssetID
---@field FromPosition Engine.Transform? # The launch point; null is the model's root.
local class = {}
end

---Fades a fixed list of renderers through property blocks; for a fade-out they get prepared transparent materials.
---@class ActorFadeout : Engine.Behaviour
ActorFadeout = {}

---@return integer
function ActorFadeout:GetListSize() end

---Afterwards the renderers are opaque again, so the callback should hide the model.
---@param time number
---@param callback (fun())?
function ActorFadeout:Fadeout(time, callback) end

---Ramps the alpha on the renderers' own materials, which must blend for it to show.
---@param time number
---@param callback (fun())?
function ActorFadeout:Fadein(time, callback) end

---The shape of a jump: its vertical and forward speeds over the seconds since its start.
---@class ActorQingGongObject : Engine.DataAsset
---@field VerticalCurve Engine.AnimationCurve
---@field HorizonCurve Engine.AnimationCurve
---@field EnableVerticalCurve boolean
---@field EnableHorizonCurve boolean
---@field Time number # The duration in seconds: as authored, or else that of the longer enabled curve. Read-only.
ActorQingGongObject = {}

---@return ActorQingGongObject
function ActorQingGongObject.New() end

---The root component of a character model, through which scripts control its materials, layers, post effects and overlays.
---@class ActorRender : Engine.Behaviour
---@field isAntiqueEditor boolean
---@field xScale number
---@field yScale number
---@field antiqueIndex integer
ActorRender = {}

---@param list ActorRender.RenderItem[]|List<ActorRender.RenderItem>?
function ActorRender:SetRenderList(list) end

---@return List<ActorRender.RenderItem>
function ActorRender:GetRenderList() end

---@return List<Engine.Renderer?>
function ActorRender:GetRenderers() end

---@return List<Engine.MeshRenderer>
function ActorRender:GetMeshRenderers() end

---@return List<Engine.SkinnedMeshRenderer>
function ActorRender:GetSkinnedMeshRenderers() end

---@return Engine.Animator?
function ActorRender:GetAnimator() end

---@return Engine.Behaviour
function ActorRender:GetAnimatorCull() end

---The bone names of the model's first skinned mesh, in bone order.
---@return List<string>
function ActorRender:TryGetBonesNameList() end

---Sets the layer of renderers that cast no shadow, from the next `SetIsCastShadow` on.
---@param layer integer
function ActorRender:SetDefLayer(layer) end

---@param isCastShadow boolean
function ActorRender:SetIsCastShadow(isCastShadow) end

---Hides the model and its attached effects and stops its animator, or shows them again. The animator then has its default parameters and the states that it was in when it was first hidden or asked for in the present use, but keeps triggers and layer weights.
---@param isCulled boolean
function ActorRender:SetIsCulled(isCulled) end

---@param isDisabled boolean
---@param effectQualityLevel? integer
function ActorRender:SetIsDisableAllAttachEffects(isDisabled, effectQualityLevel) end

---@return integer
function ActorRender:GetMaterialQuality() end

---0 selects the normal materials, 1 those for the UI; 2 and 3 leave the materials as they are.
---@param quality integer
function ActorRender:SetMaterialQuality(quality) end

---Draws every renderer with one material; null returns to the materials of the quality.
---@param material Engine.Material?
function ActorRender:SetRenderOverrideMaterial(material) end

---Replaces the materials that a renderer gets at the next change of quality or override.
---@param rd Engine.Renderer?
---@param material Engine.Material?
---@param ui Engine.Material?
function ActorRender:UpdateRender(rd, material, ui) end

---@param keyword string
---@param isEnable boolean
function ActorRender:SetMaterialKeyword(keyword, isEnable) end

---@param isLerpProbe boolean
---@param isForce? boolean
function ActorRender:SetIsLerpProbe(isLerpProbe, isForce) end

---@param texture Engine.Texture?
function ActorRender:SetMainTexture(texture) end

---Gives the first material of each renderer back the texture that it had before `SetMainTexture`.
function ActorRender:ResetMainTexture() end

---Ignored; scripts still call it. Dyeing is done by `ChangePartColor`.
---@param isDyeing boolean
---@param color Color
---@param json? string
function ActorRender:SetDyeingColor(isDyeing, color, json) end

---Eats the model away, the dark parts of the texture first. It stays gone until the overlay is stopped.
---@param texture Engine.Texture?
---@param isGray? boolean
function ActorRender:PlayDissolveEffect(texture, isGray) end

---Fades the model in or out. Afterwards it is opaque again, so a fade-out's callback should hide it.
---@param isFadeIn boolean
---@param time number
---@param callback (fun())?
function ActorRender:PlayFadeEffect(isFadeIn, time, callback) end

---@param color Color
function ActorRender:PlayBlinkEffect(color) end

function ActorRender:StopBlinkEffect() end

function ActorRender:StopAllRenderEffects() end

---Makes a type the model's only post effect, or switches it off if it is the one that shows.
---@param isEnable boolean
---@param postEffectType integer
---@param postEffectParam Vector4
function ActorRender:SetPostEffect(isEnable, postEffectType, postEffectParam) end

---@param isHdTexture boolean
function ActorRender:SetIsHdTexture(isHdTexture) end

---@param isGray boolean
function ActorRender:SetIsGray(isGray) end

---@param isMultiColor boolean
---@param color Color
function ActorRender:SetIsMultiColor(isMultiColor, color) end

---A renderer of the model, with its materials for the world and for the UI.
---@class ActorRender.RenderItem
---@field renderer Engine.Renderer?
---@field normalMatrial Engine.Material?
---@field uiMatrial Engine.Material?
---@field notCastShadow boolean
ActorRender.RenderItem = {}

---@return ActorRender.RenderItem
function ActorRender.RenderItem.New() end

---What an animator skips while no camera sees any of its renderers.
---@enum AnimatorCullingMode
AnimatorCullingMode = {
  AlwaysAnimate = 0,
  ---States and callbacks go on, but the transforms aren't written.
  CullUpdateTransforms = 1,
  ---Playback pauses.
  CullCompletely = 2,
}

---The brightness of the game's own window.
---@class ApplicationBrightness
ApplicationBrightness = {}

---@param Brightness number # From 0 to 1; a negative value means the user's own setting.
function ApplicationBrightness.SetApplicationBrightnessTo(Brightness) end

---@return number
function ApplicationBrightness.GetApplicationBrightness() end

---A loader that asks the scripts for whole bundles and keeps an `ABAssetPool` for each.
---@class AssetABDelegateLoader
---@field loadAssetBundleDel (fun(bundleName: string, async: boolean))? # Asks for a bundle; the scripts answer through `OnBundleLoaded`.
---@field releaseAssetBundleDel (fun(bundleName: string))?
---@field loadSetting SrpEngine.Modules.AssetABDelegateLoader.LoadSetting # Nothing loads until this is set; `LODs` sets it from the pipeline's LOD settings.
AssetABDelegateLoader = {}

---@return AssetABDelegateLoader
function AssetABDelegateLoader.New() end

---@param bundleName string
---@param assetName string
---@param subAssetName string
---@param type table
---@param callback fun(obj: Engine.EngineObject?)
---@return integer
function AssetABDelegateLoader:LoadObject(bundleName, assetName, subAssetName, type, callback) end

---@param bundleName string
---@param assetName string
---@param subAssetName string
---@param type table
---@param callback fun(obj: Engine.EngineObject?)
---@return integer
function AssetABDelegateLoader:LoadObjectAsync(bundleName, assetName, subAssetName, type, callback) end

---The scripts' answer. A bundle that is no longer wanted is handed back at once.
---@param bundleName string
---@param bundle Engine.Bundle?
function AssetABDelegateLoader:OnBundleLoaded(bundleName, bundle) end

---A pool's answer. The object of a stopped session is released again.
---@param session integer
---@param obj Engine.EngineObject?
function AssetABDelegateLoader:OnObjectLoaded(session, obj) end

---Takes back an object, whichever loader has loaded it.
---@param obj Engine.EngineObject?
function AssetABDelegateLoader:ReleaseObject(obj) end

---@param session integer
function AssetABDelegateLoader:StopLoad(session) end

---@param bundleName string
function AssetABDelegateLoader:ReleaseBundle(bundleName) end

---Does one frame's work in each pool, and removes those that have emptied.
function AssetABDelegateLoader:Update() end

function AssetABDelegateLoader:Dispose() end

---The sizes of the bundles on the server, which publishes them in one list: alternating names and sizes.
---@class AssetBundleFileInfo
AssetBundleFileInfo = {}

---@return AssetBundleFileInfo
function AssetBundleFileInfo.New() end

---The bundle's size, or 0 if it isn't listed.
---@param name string
---@return integer
function AssetBundleFileInfo:GetSize(name) end

---A loader that asks the scripts for each single object. They answer every session once, through `OnObjectLoaded`.
---@class AssetDelegateLoader
---@field loadObjectDel (fun(bundleName: string, assetName: string, subAssetName: string, type: table, session: integer, async: boolean))?
---@field releaseObjectDel (fun(obj: Engine.EngineObject))?
AssetDelegateLoader = {}

---@return AssetDelegateLoader
function AssetDelegateLoader.New() end

---@param bundleName string
---@param assetName string
---@param subAssetName string
---@param type table
---@param callback fun(obj: Engine.EngineObject?)
---@return integer
function AssetDelegateLoader:LoadObject(bundleName, assetName, subAssetName, type, callback) end

---@param bundleName string
---@param assetName string
---@param subAssetName string
---@param type table
---@param callback fun(obj: Engine.EngineObject?)
---@return integer
function AssetDelegateLoader:LoadObjectAsync(bundleName, assetName, subAssetName, type, callback) end

---The scripts' answer. The object of a stopped load is handed back.
---@param session integer
---@param obj Engine.EngineObject?
function AssetDelegateLoader:OnObjectLoaded(session, obj) end

---@param obj Engine.EngineObject
function AssetDelegateLoader:ReleaseObject(obj) end

---@param session integer
function AssetDelegateLoader:StopLoad(session) end

function AssetDelegateLoader:Dispose() end

---Names one asset: the bundle that holds it and its name in there.
---@class AssetID
---@field Empty AssetID # Both names are empty strings. This differs from the default value, whose names are null. Static. Read-only.
---@field BundleName string
---@field AssetName string
---@field IsEmpty boolean # Read-only.
AssetID = {}

---@return AssetID
---@overload fun(bundleName: string, assetName: string): AssetID
function AssetID.New() end

---Reads "bundle:asset"; further colons belong to the asset's name.
---@param text string?
---@return AssetID
function AssetID.Parse(text) end

---Always the empty string: the program has no loose asset files.
---@return string
function AssetID:GetAssetPath() end

---@return string
function AssetID:ToString() end

---@param other AssetID
---@return boolean
function AssetID:Equals(other) end

---@return integer
function AssetID:GetHashCode() end

---Makes a loose object, such as a weapon, follow a bone without being its child.
---@class AttachObject : Engine.Behaviour
AttachObject = {}

---@param transform Engine.Transform?
function AttachObject:SetAttached(transform) end

function AttachObject:CleanAttached() end

---@param prof integer
---@return boolean
function AttachObject:CheckHasProf(prof) end

---Takes the offsets of a profession, if it has any.
---@param prof integer
function AttachObject:SetTransform(prof) end

---Binds the skinned meshes and attach points of an outfit piece or a weapon to this model's bones of the same names.
---@class AttachSkin : Engine.Behaviour
---@field AttachPrefab Engine.GameObject?
---@field AttachRootBone Engine.Transform? # The root bone of meshes attached in a cut-scene.
AttachSkin = {}

---Attaches an object, which stays the caller's.
---@param attachObj Engine.GameObject?
function AttachSkin:AttachMesh(attachObj) end

---Puts an object's attach points back in their places, and gives it its own bones back if it has an `AttachSkinObject`.
---@param attachObj Engine.GameObject?
function AttachSkin:ClearMeshes(attachObj) end

---Sets the root bone of the meshes that were attached last.
---@param rootBone Engine.Transform?
function AttachSkin:SetRootBone(rootBone) end

function AttachSkin:ResetRootBone() end

---Remembers the own bones of an object's skinned meshes, so that it can be taken off a model and pooled.
---@class AttachSkinObject : Engine.Behaviour
AttachSkinObject = {}

function AttachSkinObject:ResetBone() end

---The follow constraint of cut-scenes, which scripts can set and which moves to an actor that replaces its object.
---@class AttachTransform : Engine.Behaviour
---@field target Engine.Transform?
---@field offset Vector3
---@field rotation Vector3 # Euler angles in degrees.
AttachTransform = {}

---The null object returned for a sound that wasn't played.
---@class AudioDummyController
---@field IsPlaying boolean # Read-only.
---@field LeftTime number # Read-only.
AudioDummyController = {}

---@return Engine.WaitInstruction?
function AudioDummyController:WaitFinish() end

function AudioDummyController:Stop() end

---@param position Vector3
function AudioDummyController:SetPosition(position) end

---@param transform Engine.Transform?
function AudioDummyController:SetTransform(transform) end

function AudioDummyController:Play() end

function AudioDummyController:Update() end

function AudioDummyController:FinshAudio() end

---@return string
function AudioDummyController:ToString() end

---The voice service: recordings that friends can hear and that can be turned into text. Each answer is success or failure and two strings; after a failure these are the service's code and message.
---@class AudioGVoice
AudioGVoice = {}

---@param appID string # The game's id at the service.
---@param appKey string # The game's key at the service.
---@param openID string # The player's account.
---@param ServerInfo string # The service's address.
---@param Language integer # The service's number for the spoken language.
---@param complete (fun(arg1: boolean, arg2: string, arg3: string))? # Gets the account and a message.
function AudioGVoice.InitFeesVoice(appID, appKey, openID, ServerInfo, Language, complete) end

---@param fileID string # A recording.
---@param complete (fun(arg1: boolean, arg2: string, arg3: string))? # Gets the recording's id and what was said.
function AudioGVoice.SpeechToText(fileID, complete) end

function AudioGVoice.StartRecorder() end

---@return boolean
function AudioGVoice.StartRecorder2() end

---@param complete (fun(arg1: boolean, arg2: string, arg3: string))? # Gets the recording's id and a text of the service.
function AudioGVoice.StopRecorder(complete) end

---@param fileID string # A recording.
---@param complete (fun(arg1: boolean, arg2: string, arg3: string))? # Called at its end.
function AudioGVoice.StartPlay(fileID, complete) end

function AudioGVoice.StopPlay() end

---An authored sound: clips that vary from play to play, and limits on how often it is heard. Its counts are shared by all who use the asset. Times are seconds of real time.
---@class AudioItem : Engine.DataAsset
---@field Delay number # Read-only.
AudioItem = {}

---@return AudioItem
function AudioItem.New() end

---Restarts the sequence and forgets earlier plays.
function AudioItem:Reset() end

---Whether no clip is missing.
---@return boolean
function AudioItem:IsValid() end

---Prepares a play; the controller still waits for its `Play`.
---@param pool AudioSourcePool
---@return any # The dummy if the sound may not play now.
function AudioItem:Play(pool) end

---Plays recorded speech.
---@class AudioPlayer
AudioPlayer = {}

---@param uri string # The recording.
---@param complete (fun())? # Called at its end, unless another one was played meanwhile.
function AudioPlayer.Play(uri, complete) end

function AudioPlayer.Stop() end

---Records speech into a file.
---@class AudioRecorder
AudioRecorder = {}

---@param complete (fun(arg1: boolean, arg2: integer, arg3: string))? # Receives the result: success, an error code, a message.
---@return boolean # Whether it records.
function AudioRecorder.Start(complete) end

---@param complete (fun(arg1: boolean, arg2: integer, arg3: string))? # Receives the result: success, an error code, a message.
---@return boolean # Whether it records.
function AudioRecorder.StartRecorder(complete) end

---@return string # The recording's path.
function AudioRecorder.Stop() end

function AudioRecorder.StopRecorder() end

---Plays clips one after the other, from the first again after the last, until it is stopped.
---@class AudioSequenceController
---@field IsPlaying boolean # Ends with its asset too, or it would look for a next clip for ever. Read-only.
---@field LeftTime number # Read-only.
AudioSequenceController = {}

---Plays clips one after the other, from the first again after the last, until it is stopped.
---@param item AudioItem
---@param pool AudioSourcePool
---@param source Engine.AudioSource
---@param subItems any[]|List<any>
---@return AudioSequenceController
function AudioSequenceController.New(item, pool, source, subItems) end

function AudioSequenceController:Play() end

function AudioSequenceController:Update() end

function AudioSequenceController:Stop() end

---@return Engine.WaitInstruction?
function AudioSequenceController:WaitFinish() end

---@param position Vector3
function AudioSequenceController:SetPosition(position) end

---@param transform Engine.Transform?
function AudioSequenceController:SetTransform(transform) end

function AudioSequenceController:FinshAudio() end

---@return string
function AudioSequenceController:ToString() end

---Plays one clip, once or looping.
---@class AudioSingleController
---@field IsPlaying boolean # Read-only.
---@field LeftTime number # Read-only.
AudioSingleController = {}

---@param pool AudioSourcePool
---@param item AudioItem
---@param subItem any
---@param loop boolean
---@return AudioSingleController
function AudioSingleController.New(pool, item, subItem, loop) end

function AudioSingleController:Update() end

function AudioSingleController:Play() end

function AudioSingleController:Stop() end

---@return Engine.WaitInstruction?
function AudioSingleController:WaitFinish() end

---@param position Vector3
function AudioSingleController:SetPosition(position) end

---@param transform Engine.Transform?
function AudioSingleController:SetTransform(transform) end

function AudioSingleController:FinshAudio() end

---@return string
function AudioSingleController:ToString() end

---Pools the audio sources of playing sounds.
---@class AudioSourcePool
AudioSourcePool = {}

---Pools the audio sources of playing sounds.
---@param usingRoot Engine.Transform
---@param cacheRoot Engine.Transform
---@return AudioSourcePool
function AudioSourcePool.New(usingRoot, cacheRoot) end

---Sends the scripts' requests to a translation service and returns the responses.
---@class AzureTranslate : Engine.Behaviour
AzureTranslate = {}

---@param url string
---@param subKey string
---@param subRegion string
---@param jsonString string
---@param callback? (fun(obj: string))?
function AzureTranslate:AzureTranslateWithCallback(url, subKey, subRegion, jsonString, callback) end

---@param url string
---@param subKey string
---@param subRegion string
---@param jsonString string
---@param callback? (fun(obj: string))?
function AzureTranslate:AzureGetLanguageWithCallback(url, subKey, subRegion, jsonString, callback) end

---Draws a textured dome in place of the scene's sky.
---@class BackgroundDome : Engine.Behaviour
---@field SkyDome Engine.GameObject? # The object whose mesh is drawn.
---@field Shader Engine.Shader?
---@field texture Engine.Texture2D?
---@field MainTexST Vector4
---@field enableDaynight boolean # The day/night clock tints the dome.
---@field DrawLayer integer # Kept for scripts; it has no effect.
---@field preTexture Engine.Texture2D? # The texture of a changed atmosphere.
BackgroundDome = {}

---Sets the distance fog, and optionally shows `preTexture`. Does nothing without that texture.
---@param fogColor Color
---@param fogStatDis number
---@param fogEndDis number
---@param isChangeSky boolean
function BackgroundDome:ChangeSceneAtmosphere(fogColor, fogStatDis, fogEndDis, isChangeSky) end

---Brings back the fog and the texture from before the first change.
function BackgroundDome:RecoverSceneAtmosphere() end

---The dome's material; null without a shader or a texture.
---@return Engine.Material?
function BackgroundDome:GetMaterial() end

---@param pipelineContext any
function BackgroundDome:Draw(pipelineContext) end

---Makes this dome the sky, after it was set up by a script or another one took its place.
function BackgroundDome:FlushSkyboxOver() end

do
---Records the activation of objects, and reports those that were toggled back and forth.
---@class Brennik.ActiveMonitor
local class = {}

---A hook for components, which records nothing in the player; tooling calls `Record`.
---@param obj Engine.GameObject
---@param reason string
function class.OnEnableObj(obj, reason) end

---A hook for components, which records nothing in the player; tooling calls `Record`.
---@param obj Engine.GameObject
---@param reason string
function class.OnDisableObj(obj, reason) end

---@param obj Engine.GameObject? # The object.
---@param isEnable boolean # Whether it was activated.
---@param reason string # The kind of caller.
function class.Record(obj, isEnable, reason) end

---Reports the offenders and drops all records.
function class.Statistics() end
end

do
---Loads assets from bundles. Scripts set the server's URL, load the local manifest and wait for it; from then on all loads work. Each load takes a reference on its bundle, which `UnloadAsseBundle` releases. So does a load that fails later on; one that is refused at once takes none.
---@class Brennik.AssetManager
---@field DownloadingURL string # The URL of the folder that holds the bundles. Static.
---@field AssetVersion string # Sent along with the request for the server's manifest. Static.
---@field IgnoreHashCheck boolean # Accepts any version of a bundle that is on disk and never downloads one. Static.
---@field ActiveVariants List<string> # Kept for the scripts; nothing depends on it. Static.
---@field Manifest Engine.BundleManifest? # Static. Read-only.
---@field HasManifest boolean # Static. Read-only.
---@field CachePath string # The folder of downloaded bundles; created on demand, since scripts may put files of their own into it. Static. Read-only.
---@field DownloadStartEvent Event # Raised with the URL whenever a download starts, including each retry. Static. Handlers: `fun(obj: string)`.
---@field DownloadFinishEvent Event # Raised with the URL whenever a download has ended, whether or not it succeeded. Static. Handlers: `fun(obj: string)`.
local class = {}

---Kept for the scripts; nothing depends on it.
---@param flag boolean
function class.SetIsUseOBB(flag) end

---@return boolean
function class.GetIsUseOBB() end

---@param loadCount integer # How many bundles load concurrently while the queue is short.
---@param writeCount integer # How many downloaded files may be written in one frame.
function class.SetAssetBundleLoadMaxCount(loadCount, writeCount) end

---Deletes all downloaded bundles. Those that are open stay so.
function class.ClearCache() end

---The version string that was saved last, or the one that shipped with the game.
---@return string
function class.LoadVersion() end

---@param version string
function class.SaveVersion(version) end

---Whether a bundle file shipped with the game.
---@param filePath string
---@return boolean
function class.ExistedInStreaming(filePath) end

---Whether the manifest's version of a bundle is on disk.
---@param bundle string
---@return boolean
---@overload fun(bundle: string, hash: Engine.Hash128): boolean
function class.IsVersionCached(bundle) end

---The transitive dependencies of a bundle.
---@param bundle string
---@return List<string>
function class.GetDependBundles(bundle) end

---Releases one reference on a bundle, which is unloaded a little later if it was the last. Has no effect while the bundle is loading, unless a load from it has failed.
---@param bundle string
---@return boolean # Whether the bundle is known.
function class.UnloadAsseBundle(bundle) end

---Unloads all bundles without references now.
function class.UnloadAllUnUsedAssetBundle() end

---Runs once per frame. The scheduler calls it once the local manifest was asked for.
function class.Update() end

---Shuts the bundle system down once all running loads have ended. Loaded objects stay with whoever uses them.
---@return Engine.WaitInstruction # A wait instruction that ends when the shutdown is complete.
function class.Dispose() end

---Loads the manifest from disk and starts the bundle system.
---@param manifestAssetBundleName string
---@return Brennik.WaitLoadManifest? # Null if there is no such bundle.
function class.LoadLocalManifest(manifestAssetBundleName) end

---Downloads the server's manifest, which replaces the current one, for later runs too.
---@param manifestAssetBundleName string
---@return Brennik.WaitLoadManifest
---@overload fun(manifestAssetBundleName: string, complete: (fun(obj: string?)))
function class.LoadRemoteManifest(manifestAssetBundleName) end

---Loads a bundle with its dependencies, then an asset from it.
---@param assetID AssetID
---@param type table
---@return Brennik.WaitLoadObject
---@overload fun(bundle: string, asset: string, type: table): Brennik.WaitLoadObject
---@overload fun(assetID: AssetID, type: table, complete: (fun(obj: Engine.EngineObject?)))
---@overload fun(bundle: string, asset: string, type: table, complete: (fun(obj: Engine.EngineObject?)))
function class.LoadObject(assetID, type) end

---Like `LoadObject`, but takes no longer than a frame if the files are on disk.
---@param assetID AssetID
---@param type table
---@return Brennik.WaitLoadObject
---@overload fun(bundle: string, asset: string, type: table): Brennik.WaitLoadObject
---@overload fun(assetID: AssetID, type: table, complete: (fun(obj: Engine.EngineObject?)))
---@overload fun(bundle: string, asset: string, type: table, complete: (fun(obj: Engine.EngineObject?)))
function class.LoadObjectSync(assetID, type) end

---Loads a bundle with its dependencies, then a scene from it. A callback is also called after a failure; whoever waits for the load finds the reason in its Error.
---@param assetID AssetID
---@param mode Engine.SceneManagement.SceneLoadMode
---@return Brennik.WaitLoadLevel
---@overload fun(bundle: string, sceneName: string, mode: Engine.SceneManagement.SceneLoadMode): Brennik.WaitLoadLevel
---@overload fun(assetID: AssetID, mode: Engine.SceneManagement.SceneLoadMode, complete: (fun()))
---@overload fun(bundle: string, levelName: string, mode: Engine.SceneManagement.SceneLoadMode, complete: (fun()), progress?: (fun(obj: number))?)
function class.LoadLevel(assetID, mode) end

---Like `LoadLevel`, but takes no longer than a frame if the files are on disk.
---@param assetID AssetID
---@param mode Engine.SceneManagement.SceneLoadMode
---@return Brennik.WaitLoadLevel
---@overload fun(bundle: string, sceneName: string, mode: Engine.SceneManagement.SceneLoadMode): Brennik.WaitLoadLevel
---@overload fun(assetID: AssetID, mode: Engine.SceneManagement.SceneLoadMode, complete: (fun()))
---@overload fun(bundle: string, levelName: string, mode: Engine.SceneManagement.SceneLoadMode, complete: (fun()))
function class.LoadLevelSync(assetID, mode) end

---Opens a bundle synchronously if its files are on disk, and takes a reference on it.
---@param bundle string
---@return Engine.Bundle?
function class.LoadBundleLocal(bundle) end

---Loads an asset synchronously if its bundle is on disk, and takes a reference on the bundle.
---@generic T
---@param assetID AssetID
---@param type T
---@return T?
---@overload fun(bundle: string, asset: string, type: table): Engine.EngineObject?
function class.LoadObjectLocal(assetID, type) end

---The names of all assets in a bundle, which is opened for it and keeps a reference.
---@param bundle string # The bundle's name.
---@param isFullName boolean # Whether the names include their folders.
---@return List<string>
function class.GetAssetsNamesInBundle(bundle, isFullName) end

---Lists the bundle and its dependencies, leaving out those that are already on disk.
---@param assetBundleName string
---@return List<string>
function class.GetBundlesWithoutCached(assetBundleName) end

---Downloads the manifest's version of a bundle without opening it.
---@param bundleName string
---@return Brennik.WaitUpdateAssetBundle
---@overload fun(bundleName: string, hash: Engine.Hash128): Brennik.WaitUpdateAssetBundle
---@overload fun(bundleName: string, update: (fun(progress: number, downloadSpeed: integer, bytesDownloaded: integer, contentLength: integer)), complete: (fun(obj: string?)))
---@overload fun(bundleName: string, hash: Engine.Hash128, update: (fun(progress: number, downloadSpeed: integer, bytesDownloaded: integer, contentLength: integer)), complete: (fun(obj: string?)))
function class.UpdateBundle(bundleName) end

---Fetches the sizes of all bundles on the server.
---@return Brennik.WaitLoadFileInfo
---@overload fun(complete: (fun(arg1: string?, arg2: AssetBundleFileInfo)))
function class.LoadFileInfo() end
end

do
---Plays sounds and updates them until they end.
---@class Brennik.AudioManager : Engine.Behaviour
---@field Instance Brennik.AudioManager # The manager; created on demand. Static. Read-only.
---@field InstanceExisted boolean # Whether there is one; asking doesn't create it. Static. Read-only.
local class = {}

---Plays a sound that follows an object; none if that was destroyed, perhaps while the sound was loading.
---@param item AudioItem
---@return any
---@overload fun(item: AudioItem, position: Vector3): any
---@overload fun(item: AudioItem, trans: Engine.Transform?): any
function class.Play(item) end

---@param item AudioItem
---@overload fun(item: AudioItem, position: Vector3)
---@overload fun(item: AudioItem, trans: Engine.Transform?)
---@overload fun(bundle: string, asset: string)
---@overload fun(bundle: string, asset: string, position: Vector3)
---@overload fun(bundle: string, asset: string, trans: Engine.Transform?)
---@overload fun(assetID: AssetID)
---@overload fun(assetID: AssetID, position: Vector3)
---@overload fun(assetID: AssetID, trans: Engine.Transform?)
function class.PlayAndForget(item) end

function class.StopAll() end
end

Brennik = {}

---Gives the camera on its object ambient light, reflection and fog settings of its own while it renders.
---@class Brennik.CameraEnvLighting : Engine.Behaviour
---@field AmbientMode Engine.Rendering.AmbientMode
---@field AmbientIntensity number
---@field AmbientLight Color
---@field AmbientSkyColor Color
---@field AmbientEquatorColor Color
---@field AmbientGroundColor Color
---@field CustomReflection Engine.Cubemap?
---@field ReflectionIntensity number
---@field Fog boolean
Brennik.CameraEnvLighting = {}

---Shows a sprite as a disc or a pie, without a mask.
---@class Brennik.CircleImage : Engine.UI.Image
---@field SegmentCount integer
Brennik.CircleImage = {}

do
---The floating debug window: a draggable icon that warns of errors, and expands into tabbed pages.
---@class Brennik.DebugRuntimeGUI
---@field WindowScale number
---@field IsExpanded boolean # Whether the full window is shown instead of the icon.
---@field WindowRect Engine.Rect # The expanded window before scaling: 1334 x 768, or the screen if that is smaller. Read-only.
local class = {}

function class:Init() end

---@param name string
---@param window any
function class:RegisterWindow(name, window) end

---Expands the window on the page registered under a path.
---@param path string
function class:ShowPage(path) end

function class:Destroy() end

function class:Update() end

function class:OnGUI() end

function class:SetIconPosToScreenCenter() end

---Keeps the icon on the screen.
function class:FixDragIconPos() end
end

do
---A GM command line for developer tooling, whose history is kept in the preferences.
---@class Brennik.DeveloperGm
---@field GmContent string # The command line's text. Static.
local class = {}

---Handles the arrow and return keys of the current GUI event; returns whether it was one of them.
---@return boolean
function class.OnKeyUp() end

function class.ExecuteGm() end

---@return string
function class.GetLastGm() end

function class.ReloadHistory() end
end

do
---Tells the running scripts which Lua source files have changed, so that they can reload them.
---@class Brennik.DeveloperHotupdate
local class = {}

---Calls the scripts' `ExecuteHotUpdate` once for each changed module.
function class.StartHotupdate() end

---Records the current times; without this, the first scan reports every file.
function class.CacheAllFileModifyTime() end

---Appends the module paths of all new and changed files.
---@param list string[]|List<string>
function class.GetNeedUpdateList(list) end

---Appends the full paths of the new and changed files in a folder.
---@param folder string
---@param list string[]|List<string>
function class.GetAllLuaFiles(folder, list) end
end

do
---The stored values of the quick login.
---@class Brennik.DeveloperQuickLogin
---@field UserName string # Static.
---@field ServerId string # Static.
---@field Path string # Where screenshots go. Static.
local class = {}
end

do
---Lets the scripts restart themselves with the modules that have changed.
---@class Brennik.DeveloperQuickRestart
local class = {}

function class.Restart() end
end

do
---The diagnostics bench of development builds: corner texts, and a window that a hot key or a triple tap opens.
---@class Brennik.DiagnosticsSystem : Engine.Behaviour
---@field Instance Brennik.DiagnosticsSystem? # Static. Read-only.
---@field ShowWorkbench boolean # Whether the window is open. The game's UI gets no input meanwhile, or it would take the same clicks.
local class = {}

---Opens the window on the tab with this caption.
---@param tabName string
function class:ShowTab(tabName) end
end

do
---Spawns prefab instances and pools them for reuse. A prefab that is named by its asset ID is loaded first and released when none of its instances is left.
---@class Brennik.GameObjectPool
---@field DefaultReleaseAfterFree number # Seconds that an idle instance is kept, unless its prefab has a `PoolStrategy`.
---@field DefaultInstancePoolCount integer # How many idle instances of a prefab are kept, unless it has a `PoolStrategy`.
---@field Instance Brennik.GameObjectPool # Static. Read-only.
local class = {}

---@param assetID AssetID
---@param seconds integer
function class:SetDefaultReleaseAfterFree(assetID, seconds) end

---Spawns an instance of a prefab that is in memory.
---@param prefab Engine.GameObject
---@param parent? Engine.Transform?
---@return Engine.GameObject?
function class:Spawn(prefab, parent) end

---Returns an instance to the pool.
---@param instance Engine.GameObject? # The instance.
---@param destroy? boolean # Destroys the instance instead of pooling it.
function class:Free(instance, destroy) end

---Until `EndExchange`, more idle instances than usual are kept, so that a long list can be refilled with its own cells.
function class:BeginExchange() end

function class:EndExchange() end

---Destroys all idle instances and releases unused prefabs.
function class:ClearAllUnused() end

---Drops all entries; only idle instances are destroyed.
function class:Clear() end

---@param bundleName string
---@param assetName string
---@param complete fun(obj: Engine.GameObject?)
---@overload fun(self: Brennik.GameObjectPool, assetID: AssetID, complete: (fun(obj: Engine.GameObject?)))
function class:SpawnAsset(bundleName, assetName, complete) end

---@param bundleName string
---@param assetName string
---@param queue InstantiateQueue?
---@param instantiatePriority integer
---@param complete fun(obj: Engine.GameObject?)
---@overload fun(self: Brennik.GameObjectPool, assetID: AssetID, queue: InstantiateQueue?, instantiatePriority: integer, complete: (fun(obj: Engine.GameObject?)))
function class:SpawnAssetWithQueue(bundleName, assetName, queue, instantiatePriority, complete) end
end

---The base of virtualised lists on a scroll view: only the cells of the visible window exist, and scripts supply them through callbacks. Subclasses provide the geometry.
---@class Brennik.ListView : Engine.Behaviour
---@field ActiveCellsStartIndex integer # Read-only.
---@field ActiveCellsEndIndex integer # The exclusive end of the window. Read-only.
---@field ActiveCells List<Engine.GameObject> # The live cells, by ascending index. Read-only.
---@field GetCellDel (fun(index: integer): Engine.GameObject?)?
---@field CellCountDel (fun(): integer)?
---@field GetCellSizeDel (fun(index: integer): Vector2)?
---@field RecycleCellDel (fun(index: integer, cell: Engine.GameObject))? # Without this callback, cells go back to the `GameObjectPool`.
---@field IsJumping boolean # Read-only.
Brennik.ListView = {}

---Rebuilds the list from the callbacks in the next frame step.
---@param callback? (fun())? # Called once the cells exist; it replaces one that is still pending.
function Brennik.ListView:Reload(callback) end

---@param data Engine.EventSystems.PointerEventData
function Brennik.ListView:OnBeginDrag(data) end

---@param data Engine.EventSystems.PointerEventData
function Brennik.ListView:OnEndDrag(data) end

---Scrolls a cell to the start of the viewport, as soon as the list has cells.
---@param index integer # The cell; it is clamped to those that exist.
---@param offset? number # Added to the cell's position.
---@param speed? number # In normalised units per second; 0 or less jumps at once.
function Brennik.ListView:JumpToIndex(index, offset, speed) end

---Loads a PNG or JPEG from the web or from a file into the raw image on its object, and owns the resulting texture.
---@class Brennik.LoadRawImageURL : Engine.Behaviour
---@field url string? # The web address or file path. Writing this field starts no load; writing `URL` does.
---@field autoFitNativeSize boolean
---@field autoUpdateAspectRatio boolean
---@field autoDisable boolean # Disables the graphic while it has no texture.
---@field URL string? # A new, non-empty value starts a load. A file is read inside the call, and its errors reach the caller.
---@field AutoFitNativeSize boolean
---@field AutoUpdateAspectRatio boolean
---@field AutoDisable boolean
Brennik.LoadRawImageURL = {}

do
---Hooks all Lua calls, and reports once a frame the functions whose call trees ran through thousands of calls.
---@class Brennik.LuaMonitor
---@field IsValid boolean # Static. Read-only.
---@field Profiling boolean # A flag that tooling keeps here for itself. Static.
local class = {}

function class.Start() end

---Removes the hook; what it has found is still reported in the next frame.
function class.Stop() end
end

do
---One level of a `QualityConfig`: a pipeline asset and the engine's `QualitySettings`.
---@class Brennik.QualityLevel
---@field renderPipeline SrpEngine.QelRenderPipelineAsset? # Null leaves drawing to the engine's built-in camera path.
---@field anisotropicFiltering Engine.AnisotropicFiltering
---@field antiAliasing integer
---@field billboardsFaceCameraPosition boolean
---@field blendWeights Engine.SkinWeights
---@field vSyncCount integer
---@field lodBias number
---@field maximumLODLevel integer
---@field particleRaycastBudget integer
---@field maxQueuedFrames integer
---@field asyncUploadTimeSlice integer
---@field asyncUploadBufferSize integer
---@field Name string? # Read-only.
local class = {}

---Installs this level's settings.
function class:Active() end
end

do
---Records which bundles the game uses during a play-through, and saves that as a CSV file in the working copy.
---@class Brennik.ResourceRecorderRuntimeGUI
---@field isRecording boolean # Static. Read-only.
local class = {}

function class.Start() end

function class.Stop() end

function class.Clean() end

function class.Save() end

---@param bundleName string
---@param assetName string
---@param asset Engine.EngineObject?
function class.LoadAction(bundleName, assetName, asset) end

function class:ShowGUI() end

function class:OnGUI() end
end

do
---A named developer window, which registers itself with `RuntimeViewMgr`.
---@class Brennik.RuntimeBaseView
local class = {}

---@return boolean
function class:IsOpening() end

function class:Open() end

function class:Close() end

function class:OnGUI() end

---The window in screen pixels, a little below the centre.
---@return Engine.Rect
function class:GetWindowRect() end

function class:OnGameStop() end

function class:OnApplicationQuit() end
end

do
---Places an invisible UI rectangle under a developer window, so that clicks on the window don't reach the game's UI.
---@class Brennik.RuntimeGUIBlock
local class = {}

---Finds the block in the first scene; without one, everything here does nothing.
function class:Init() end

---@param rect Engine.Rect # The window, in pixels from the upper left before scaling.
---@param scale number # The scale that the window is drawn with.
function class:ShowRect(rect, scale) end

function class:HideRect() end

---@param isActive boolean
function class:SetBlockActive(isActive) end
end

do
---The scene viewer's own blocking bundle loader, which works without the asset manager and the scripts. What it downloads is validated before it enters the cache.
---@class Brennik.RuntimeGUIResMgr
---@field IsStarted boolean # Whether the manifest and the hash list have been loaded. Read-only.
---@field Instance Brennik.RuntimeGUIResMgr # Static. Read-only.
local class = {}

---@param bundleName string
---@param version string
---@return string
function class.GetCachePath(bundleName, version) end

---@param bundleName string
---@param version string
---@return string
function class.GetStreamPath(bundleName, version) end

---@param url string
function class:SetUpdateUrl(url) end

function class:Startup() end

---Uses the bundles that come with the program, in place of a server's lists.
function class:UsePackagedBundles() end

function class:RequestManifest() end

function class:RequestMd5() end

---The bundle's hash; empty if it isn't listed.
---@param bundleName string
---@return string
function class:GetAssetVersion(bundleName) end

---The packaged file if there is one, otherwise the path in the cache; empty for an unknown bundle.
---@param bundleName string
---@return string
function class:GetAssetPath(bundleName) end

---@param bundleName string
function class:TryDownloadBundle(bundleName) end

---Opens a bundle after all its dependencies; null if it can't be had.
---@param bundleName string
---@return Engine.Bundle?
function class:LoadAssetBundle(bundleName) end

---@param bundleName string
---@param assetName string
---@return Engine.GameObject?
function class:LoadPrefab(bundleName, assetName) end

---Replaces the loaded scenes with a map, and puts a `RuntimeSceneDriver` on its object "Main".
---@param sceneName string
function class:LoadScene(sceneName) end
end

do
---Tracks the local Lua files that the scripts have loaded, so that a quick reconnect can reload those that changed.
---@class Brennik.RuntimeReconnect
---@field Instance Brennik.RuntimeReconnect # Static. Read-only.
local class = {}

function class:CalcLuaDir() end

---@param luaFileName string
---@return string
function class:GetLuaFilePath(luaFileName) end

---@param luaFileName string
function class:CacheLuaLastWriteTime(luaFileName) end

---The dotted names of the recorded modules that changed, each followed by "|".
---@return string
function class:GetHotupdateList() end

---Appends the module paths of all new and changed files.
---@param list string[]|List<string>
function class:GetNeedUpdateList(list) end

---Appends the full paths of the new and changed files in a folder.
---@param folder string
---@param list string[]|List<string>
function class:GetAllLuaFiles(folder, list) end

function class:Reconnect() end
end

do
---The test character that the scene viewer puts into a map.
---@class Brennik.RuntimeSceneDriver : Engine.Behaviour
---@field Player Engine.GameObject? # The character; null if its prefab couldn't be loaded. Read-only.
local class = {}

---The name of a role's test controller among the built-in assets; roles are numbered in thousands.
---@param asset string
---@param single string
---@return string
function class.GetAnimatorOCPath(asset, single) end

---The direction on the ground, as x and z, that a joystick position means as seen from the main camera.
---@param fx number
---@param fy number
---@return Vector2
function class.ActuallyMoveDir(fx, fy) end

---@param fx number
---@param fy number
function class:OnJoystickUpdate(fx, fy) end

function class:UpdateFlyHeight() end
end

do
---The registry of developer views, of which at most one is open.
---@class Brennik.RuntimeViewMgr
---@field OpenedView Brennik.RuntimeBaseView? # The open view; null if all are closed. Read-only.
---@field Instance Brennik.RuntimeViewMgr # Static. Read-only.
local class = {}

---@param viewName string
---@param view Brennik.RuntimeBaseView
function class:RegisterView(viewName, view) end

---@param viewName string
---@return Brennik.RuntimeBaseView?
function class:GetView(viewName) end

---@param viewName string
function class:OpenView(viewName) end

---@param viewName string
function class:CloseView(viewName) end

function class:CloseAll() end

function class:OnGUI() end

function class:OnGameStop() end

function class:OnApplicationQuit() end
end

---A lazily created singleton of the running game. Main thread only.
---@class Brennik.Singleton_Brennik_TexturePool
---@field Instance TexturePool # Static. Read-only.
Brennik.Singleton_Brennik_TexturePool = {}

---Scripts can construct the accessor class itself; that doesn't touch `Singleton`.
---@return Brennik.Singleton_Brennik_TexturePool
function Brennik.Singleton_Brennik_TexturePool.New() end

---A lazily created singleton of the running game. Main thread only.
---@class Brennik.Singleton_FontTextureReBuild
---@field Instance FontTextureReBuild # Static. Read-only.
Brennik.Singleton_FontTextureReBuild = {}

---Scripts can construct the accessor class itself; that doesn't touch `Singleton`.
---@return Brennik.Singleton_FontTextureReBuild
function Brennik.Singleton_FontTextureReBuild.New() end

---A lazily created singleton of the running game. Main thread only.
---@class Brennik.Singleton_MaterialMgr
---@field Instance MaterialMgr # Static. Read-only.
Brennik.Singleton_MaterialMgr = {}

---Scripts can construct the accessor class itself; that doesn't touch `Singleton`.
---@return Brennik.Singleton_MaterialMgr
function Brennik.Singleton_MaterialMgr.New() end

---A lazily created singleton of the running game. Main thread only.
---@class Brennik.Singleton_OverrideOrderGroupMgr
---@field Instance OverrideOrderGroupMgr # Static. Read-only.
Brennik.Singleton_OverrideOrderGroupMgr = {}

---Scripts can construct the accessor class itself; that doesn't touch `Singleton`.
---@return Brennik.Singleton_OverrideOrderGroupMgr
function Brennik.Singleton_OverrideOrderGroupMgr.New() end

---A lazily created singleton of the running game. Main thread only.
---@class Brennik.Singleton_RuntimeGUIMgr
---@field Instance RuntimeGUIMgr # Static. Read-only.
Brennik.Singleton_RuntimeGUIMgr = {}

---Scripts can construct the accessor class itself; that doesn't touch `Singleton`.
---@return Brennik.Singleton_RuntimeGUIMgr
function Brennik.Singleton_RuntimeGUIMgr.New() end

do
---Shows the size of a Lua heap, a button that collects it, and the frame rate in the lower left corner.
---@class Brennik.Statistics : Engine.Behaviour
---@field LuaState any # The state to watch; without one nothing is drawn.
local class = {}

---Watches the game's own scripts, which can't name their state.
function class:WatchGameScripts() end
end

do
---Raises an event when its object is clicked, or submitted from the keyboard.
---@class Brennik.UIEventBindClick : Engine.Behaviour
---@field EventTable UIEventTable? # Read-only.
local class = {}

---@param data Engine.EventSystems.PointerEventData
function class:OnPointerClick(data) end

---@param data Engine.EventSystems.BaseEventData
function class:OnSubmit(data) end

---Searches this object and its ancestors for a table, unless one is known.
function class:RefreshEventTable() end

---@param name string?
---@return any # The event's signal, or null if there is no table or no such event.
function class:FindEvent(name) end
end

---Keeps a UI element at the screen position of a world object, and far off screen while that is behind the camera.
---@class Brennik.UIFollowTarget : Engine.Behaviour
---@field Target Engine.Transform?
---@field Camera Engine.Camera? # The camera that shows the target; the main camera of the moment unless another one is set.
---@field Canvas Engine.Canvas? # The canvas that the element is on.
Brennik.UIFollowTarget = {}

---Where a UI element has to be, in world space, to cover a point that the camera shows.
---@param position Vector3
---@param camera Engine.Camera?
---@param canvas Engine.Canvas?
---@param transform Engine.RectTransform?
---@return Vector3
function Brennik.UIFollowTarget.CalculateScreenPosition(position, camera, canvas, transform) end

do
---A widget and its name.
---@class Brennik.UINameTable.BindPair
---@field Name string?
---@field Widget Engine.GameObject?
local class = {}
end

do
---Names the panel of a screen's prefab for the scripts.
---@class Brennik.UIPrefabPanel : Engine.Behaviour
---@field panel Engine.GameObject?
local class = {}
end

---The base of components that show variables of the nearest `UIVariableTable` on a widget.
---@class Brennik.UIVariableBind : Engine.Behaviour
---@field binded boolean # Whether `Initialize` has run.
---@field VariableTable UIVariableTable? # Read-only.
Brennik.UIVariableBind = {}

---Searches this object and its ancestors for a table, unless one is known.
function Brennik.UIVariableBind:RefreshVariableTable() end

---@param name string?
---@return UIVariable?
function Brennik.UIVariableBind:FindVariable(name) end

function Brennik.UIVariableBind:BindVariables() end

function Brennik.UIVariableBind:UnbindVariables() end

do
---A load that a coroutine can wait for. Afterwards it has a result or an `Error`.
---@class Brennik.WaitLoadAsset : Engine.WaitInstruction
---@field Error string? # The error message; null while it runs and after success. Read-only.
---@field StillWaiting boolean # Read-only.
local class = {}
end

do
---Waits for the list of bundle sizes.
---@class Brennik.WaitLoadFileInfo : Engine.WaitInstruction
---@field FileInfo AssetBundleFileInfo # Read-only.
---@field Error string? # Read-only.
---@field StillWaiting boolean # Read-only.
local class = {}
end

do
---Waits for a scene.
---@class Brennik.WaitLoadLevel : Brennik.WaitLoadAsset
---@field Progress number # From 0 to 1; stays at 0 until the scene's bundle is there. Read-only.
local class = {}
end

do
---Waits for a manifest and makes it the active one. One that can't be read leaves the old one in place.
---@class Brennik.WaitLoadManifest : Brennik.WaitLoadObject
local class = {}
end

do
---Waits for an asset. A missing asset is not an error: the object is then null.
---@class Brennik.WaitLoadObject : Brennik.WaitLoadAsset
local class = {}

---The asset once it is loaded.
---@return Engine.EngineObject?
function class:GetObject() end
end

do
---Waits until the file of a bundle is on disk.
---@class Brennik.WaitUpdateAssetBundle : Engine.WaitInstruction
---@field Error string? # Read-only.
---@field StillWaiting boolean # Read-only.
---@field Progress number # From 0 to 1. Read-only.
---@field DownloadSpeed integer # Bytes per second. Read-only.
---@field BytesDownloaded integer # Read-only.
---@field ContentLength integer # Always 0: the sizes are in the size list. Read-only.
local class = {}
end

---Gives the renderer on its object variants of its materials, chosen by keywords and a render queue. Materials shared with others are never changed for the sake of one renderer.
---@class BrennikRenderer : Engine.Behaviour
---@field Materials List<Engine.Material?>? # One for each sub-mesh; null leaves the renderer as it is.
---@field RenderQueue integer # The render queue of all sub-meshes; −1 keeps the materials' own.
---@field IsStatic boolean # Set if it never moves, so the static effects that apply to it can be cached.
---@field CustomBounds List<Engine.Bounds>? # See `SetCustomBounds`. Read-only.
---@field EngineRenderer Engine.Renderer? # Read-only.
---@field PropertyBlock Engine.PropertyBlock # Values for this renderer alone. Read-only.
BrennikRenderer = {}

---Sets these values no longer. The renderer keeps them until it gets others.
function BrennikRenderer:ClearPropertyBlock() end

---Enables a keyword from the next frame on.
---@param keyword integer
function BrennikRenderer:SetKeyword(keyword) end

---@param keyword integer
function BrennikRenderer:UnsetKeyword(keyword) end

---Has cameras with a `CullingCamera` draw the renderer only if they see one of these boxes.
---@param bounds Engine.Bounds[]|List<Engine.Bounds>
function BrennikRenderer:SetCustomBounds(bounds) end

function BrennikRenderer:ClearCustomBounds() end

---@return List<Engine.Behaviour>
function BrennikRenderer:FindAllEffect() end

function BrennikRenderer:SetDefaultMaterial() end

function BrennikRenderer:AddDefaultMaterial() end

---Plays a cut-scene: its timeline, timed operations and videos, with live actors in place of stand-ins. It reports the end once.
---@class CGController : Engine.Behaviour
---@field needFadeOut boolean # Starts the camera fade so that the screen is black when the timeline ends.
---@field frameOperaAction (fun(arg1: number, arg2: integer))? # Gets the timeline's time and the code of each callback operation.
---@field frameOperaList List<FrameOpera>? # Changing the length of this list after creation stops all operations.
---@field SkinBtn Engine.UI.Button? # The skip button. Read-only.
CGController = {}

---Binds an actor to an animation track and hides the object that was bound to it.
---@param new_actor Engine.GameObject?
---@param track_name string
---@return boolean # False if there is no such track.
function CGController:AddActor(new_actor, track_name) end

function CGController:Play() end

---Ends the cut-scene without calling the end callback.
function CGController:Stop() end

function CGController:Skip() end

---The callback runs once: at the natural end, on a skip or when a video fails. Hiding the cut-scene stops it, and the callback then runs when it is shown again.
---@param end_callback (fun())?
function CGController:SetPlayEndCallback(end_callback) end

---Adds a click listener, which is given the button's index.
---@param btn_index integer
---@param callback (fun(obj: integer))?
function CGController:SetOperaBtnCallback(btn_index, callback) end

---Mutes all tracks of a name, from the next `Play` on. The flag is the timeline asset's, so all its users share it.
---@param track_name string
---@param is_mute boolean
function CGController:SetTrackMute(track_name, is_mute) end

---@param value number
function CGController:SetTimeLineSpeed(value) end

---@return Engine.Playables.TimelineDirector?
function CGController:GetTimelineDirector() end

---Replaces `frameOperaAction`.
---@param action (fun(arg1: number, arg2: integer))?
function CGController:AddFrameOperaCallBack(action) end

---@return List<Engine.Video.VideoPlayer>
function CGController:GetCGVideoPlayers() end

---Stops and rewinds the videos on active objects, and releases their targets.
function CGController:ResetCGVideoState() end

---@param source Engine.Video.VideoPlayer?
---@param message string?
function CGController:VideoPlayerError(source, message) end

---Fades the screen to black and back. It sits on a camera of its own that clears and draws nothing; whatever the cameras before that one have drawn is faded.
---@class CameraFadeInAndOut : Engine.Behaviour
---@field shader Engine.Shader? # Gets the frame as "_MainTex" and `fadeProcess` as "_Process". Null stands for the fade to black.
---@field fadeProcess number # 1 shows the frame, 0 hides it.
---@field time number # The seconds that each half of the fade takes.
---@field Instance CameraFadeInAndOut? # Static.
CameraFadeInAndOut = {}

---Starts the fade, or starts it over.
function CameraFadeInAndOut:TriggerFade() end

---Sets the fade's place in the order of cameras; later ones aren't faded.
---@param depth number
function CameraFadeInAndOut:SetCameraDepth(depth) end

function CameraFadeInAndOut:KillFadeTween() end

---The game's camera rig. It stays above ground and water, can swing behind its target, and drives distance culling.
---@class CameraFollow : Engine.Behaviour
---@field IsChangeAngle boolean
---@field autoRotationCD number
---@field autoRotationSpeedX number
---@field autoRotationSpeedY number
---@field bestRotationX number
---@field StopCameraUpdate boolean # Freezes the rig and the distance culling.
---@field AutoRotation boolean # Swings the rig behind its target.
---@field TargetOffset Vector3
---@field AllowRotation boolean
---@field AllowXRotation boolean
---@field AllowYRotation boolean
---@field OriginAngle Vector2
---@field RotationSensitivity Vector2
---@field MinPitchAngle number
---@field MaxPitchAngle number
---@field RotationSmoothing number
---@field AllowZoom boolean
---@field MaxDistance number
---@field MinDistance number
---@field ZoomSmoothing number
---@field SmoothOffsetSpeed number
---@field MinYawAngle number
---@field MaxYawAngle number
---@field AutoSmoothing boolean
---@field Target Engine.Transform?
---@field Distance number # The wanted distance from the focal point.
---@field AudioListener Engine.AudioListener? # Is carried to the target's position, so that sounds are heard from there, with the camera's left and right. The camera's own listener hears from there, too, while the camera stays where it is.
---@field FieldOfView number # The camera's vertical angle in degrees; writing the same value again changes nothing.
CameraFollow = {}

---The rig on this object, which is added if there is none.
---@param go Engine.GameObject
---@return CameraFollow
function CameraFollow.Bind(go) end

---@param callback (fun())?
function CameraFollow:SetDistanceChangeCallback(callback) end

---Scripts report flight here; the rig follows a flying target like any other.
---@param isFlyState boolean
function CameraFollow:SetIsFlyState(isFlyState) end

---Creates a focal point, or destroys the current one and takes over the given object.
---@param focal_point? Engine.GameObject?
function CameraFollow:CreateFocalPoint(focal_point) end

---Forgets the focal point without destroying it; the rig holds still until it gets another.
function CameraFollow:ClearFocalPoint() end

---Turns smoothly to a pitch and yaw.
---@param new_angle Vector2
function CameraFollow:ChangeAngle(new_angle) end

function CameraFollow:SyncFieldOfView() end

---@param endValue number
---@param duration number
---@return Tween.Tween
function CameraFollow:TweenFieldOfView(endValue, duration) end

---Turns the rig by a drag, in pixels.
---@param x number
---@param y number
function CameraFollow:Swipe(x, y) end

---A positive delta brings the camera closer.
---@param delta number
function CameraFollow:Pinch(delta) end

---Moves the focal point to the target at once. Rotation and distance keep their smoothing.
function CameraFollow:SyncImmediate() end

---Skips what is left of the rotation's smoothing.
function CameraFollow:SyncRotation() end

function CameraFollow:ClampRotationAndDistance() end

function CameraFollow:MoveToTarget() end

---A smaller rig whose offset turns smoothly with the target. It lifts the camera above the ground, not itself, and ignores water.
---@class CameraFollow2 : Engine.Behaviour
---@field TargetOffset Vector3
---@field AllowRotation boolean
---@field AllowXRotation boolean
---@field AllowYRotation boolean
---@field OriginAngle Vector2
---@field RotationSensitivity Vector2
---@field MinPitchAngle number
---@field MaxPitchAngle number
---@field RotationSmoothing number
---@field AllowZoom boolean
---@field MaxDistance number
---@field MinDistance number
---@field ZoomSmoothing number
---@field SmoothOffsetSpeed number
---@field MinYawAngle number
---@field MaxYawAngle number
---@field AutoSmoothing boolean
---@field Target Engine.Transform?
---@field Distance number # The wanted distance from the focal point.
---@field AudioListener Engine.AudioListener? # Is carried to the target's position, so that sounds are heard from there, with the camera's left and right. The camera's own listener hears from there, too, while the camera stays where it is.
---@field FieldOfView number # The camera's vertical angle in degrees; writing the same value again changes nothing.
CameraFollow2 = {}

---The rig on this object, which is added if there is none.
---@param go Engine.GameObject
---@return CameraFollow2
function CameraFollow2.Bind(go) end

function CameraFollow2:SyncFieldOfView() end

---@param endValue number
---@param duration number
---@return Tween.Tween
function CameraFollow2:TweenFieldOfView(endValue, duration) end

---Turns the rig by a drag, in pixels.
---@param x number
---@param y number
function CameraFollow2:Swipe(x, y) end

---A positive delta brings the camera closer.
---@param delta number
function CameraFollow2:Pinch(delta) end

---Moves the focal point to the target at once. Rotation and distance keep their smoothing.
function CameraFollow2:SyncImmediate() end

---Skips what is left of the rotation's smoothing.
function CameraFollow2:SyncRotation() end

function CameraFollow2:ClampRotationAndDistance() end

function CameraFollow2:MoveToTarget() end

---Shakes its object, usually a camera, up and down. It runs in unscaled time, so it is seen during a hit-stop.
---@class CameraShake : Engine.Behaviour
---@field numberOfShakes integer
---@field distance number # The amplitude in metres.
---@field speed number # The average speed of an undecayed shake, in metres per second.
---@field delay number # Seconds from `Shake` to the first movement.
---@field decay number # The fraction of its amplitude that each shake loses against the one before.
---@field IsShaking boolean # Read-only.
CameraShake = {}

---Starts shaking, or starts over.
---@overload fun(self: CameraShake, numberOfShakes: integer, distance: number, speed: number, delay: number, decay: number)
function CameraShake:Shake() end

function CameraShake:CancelShake() end

---Freezes the main camera's view into a background image, usually blurred, and stops the camera while a full-screen UI is open.
---@class CameraSnapshot : Engine.Behaviour
---@field stopRenderTime integer # The number of frames that the camera still renders.
---@field needBlur boolean # False takes one sharp snapshot, and then returns to true.
---@field screenScale number # Scripts keep this value here; the resolution is `rtSise`.
CameraSnapshot = {}

---Without the background object there is nothing to show instead of the scene, so the camera goes on.
function CameraSnapshot:SnapShot() end

---Hides the snapshot and starts the camera again. The render target is kept for the next one.
function CameraSnapshot:DelSnapShotImg() end

---Swaps the body, face or hair of a character for that of another model, whose bones are matched by name.
---@class ChangeSkin : Engine.Behaviour
ChangeSkin = {}

---The bone paths of a model by bone name, collected below `tf` when the key is new.
---@param key string
---@param tf Engine.Transform
---@return table<string, string>
function ChangeSkin.TryGetInitialBoneDic(key, tf) end

---@param root Engine.Transform
---@param path string # The path of the node's parent.
---@param rootKey string
---@param isFirst boolean # True for the model's root, which is not part of the paths.
function ChangeSkin.TryBuildNodeDicPath(root, path, rootKey, isFirst) end

---Records a bone's path, unless the model already has one of that name.
---@param rootKey string
---@param name string
---@param path string
function ChangeSkin.CacheBone(rootKey, name, path) end

---@param key string # Ignored, since folders may hold parts of the same name.
---@param partType ChangeSkin.SkinType
---@param part ActorRender
---@return List<string>?
function ChangeSkin.GetPartBoneNameArray(key, partType, part) end

function ChangeSkin.ClearCacheDic() end

---Scripts still call this; no arrays are kept.
function ChangeSkin.ClearBoneArray() end

---@param image Engine.Texture?
function ChangeSkin:ChangeBodyColorByTex(image) end

---@param image Engine.Texture?
function ChangeSkin:ChangeHairColorByTex(image) end

---@param image Engine.Texture?
function ChangeSkin:ChangeFaceColorByTex(image) end

---@param mat Engine.Material?
function ChangeSkin:ChangeBodyMat(mat) end

---@param mat Engine.Material?
function ChangeSkin:ChangeHairMat(mat) end

---@param mat Engine.Material?
function ChangeSkin:ChangeFaceMat(mat) end

---Sets the two dye colours, written as for `HexToColor`, on those materials of a part that can be dyed.
---@param part_type ChangeSkin.SkinType
---@param byeStr string?
---@param secondaryStr string?
function ChangeSkin:ChangePartColor(part_type, byeStr, secondaryStr) end

---Parses RRGGBBAA. Missing digits count as F; an empty string is black.
---@param hex string?
---@return Color
function ChangeSkin:HexToColor(hex) end

---@param part ActorRender?
function ChangeSkin:ChangeBody(part) end

---@param part ActorRender?
function ChangeSkin:ChangeFace(part) end

---@param part ActorRender?
function ChangeSkin:ChangeHair(part) end

---Gives a renderer the mesh and the material of a part, which may be a prefab or an instance and is left unchanged.
---@param oldRenderer Engine.SkinnedMeshRenderer?
---@param part ActorRender?
---@param skinType ChangeSkin.SkinType
function ChangeSkin:Change(oldRenderer, part, skinType) end

---@return boolean
function ChangeSkin:IsArtMode() end

---The parts of a character.
---@enum ChangeSkin.SkinType
ChangeSkin.SkinType = {
  Body = 0,
  Face = 1,
  Hair = 2,
}

---The account, payment and community services of the store that distributes this build, and the values that the store configures for it. Responses arrive as events.
---@class ChannelAgent
---@field InitializedEvent Event # Static. Handlers: `fun(obj: boolean)`.
---@field LoginEvent Event # Static. Handlers: `fun(obj: string)`.
---@field ReserveEvent Event # Static. Handlers: `fun(obj: string)`.
---@field LogoutEvent Event # Static. Handlers: `fun()`.
---@field ExitEvent Event # Static. Handlers: `fun()`.
---@field PayEvent Event # Static. Handlers: `fun(arg1: boolean, arg2: string)`.
ChannelAgent = {}

---@return string
function ChannelAgent.GetChannelID() end

---@return string
function ChannelAgent.GetAgentID() end

---@return string
function ChannelAgent.GetAliasPathMapPath() end

---The key of protected asset files, as comma-separated numbers; empty if the build has none.
---@return string
function ChannelAgent.GetEncryptKey() end

---@return boolean
function ChannelAgent.GetOutlog() end

---Comma-separated URLs of the update servers' init query.
---@return string
function ChannelAgent.GetInitUrl() end

---@return string
function ChannelAgent.GetInitData() end

function ChannelAgent.Initialize() end

---@param userInfo ChannelUserInfo
function ChannelAgent.Login(userInfo) end

---@param reserveContent string
function ChannelAgent.Reserve(reserveContent) end

---@param userInfo ChannelUserInfo
function ChannelAgent.Logout(userInfo) end

---@param userInfo ChannelUserInfo
---@param orderID string
---@param productID string
---@param amount number
function ChannelAgent.Pay(userInfo, orderID, productID, amount) end

---@param userInfo ChannelUserInfo
function ChannelAgent.ReportEnterZone(userInfo) end

---@param userInfo ChannelUserInfo
function ChannelAgent.ReportCreateRole(userInfo) end

---@param userInfo ChannelUserInfo
function ChannelAgent.ReportLoginRole(userInfo) end

---@param userInfo ChannelUserInfo
function ChannelAgent.ReportLogoutRole(userInfo) end

---@param userInfo ChannelUserInfo
function ChannelAgent.ReportLevelUp(userInfo) end

---@param type string
function ChannelAgent.FacebookActive(type) end

---Hides the splash screen.
function ChannelAgent.CloseSplash() end

---@param userInfo ChannelUserInfo
function ChannelAgent.OpenGameCommunity(userInfo) end

---What the account service is told about the player.
---@class ChannelUserInfo
---@field ZoneID integer
---@field ZoneName string?
---@field RoleID integer
---@field RoleName string?
---@field RoleLevel integer
---@field Currency integer
---@field Diamond integer
---@field VIP integer
---@field GuildName string?
---@field UserID string?
---@field CreateTime integer
---@field ProductName string?
---@field ProductDesc string?
---@field Ratio string?
---@field paramStr string?
---@field RoleCapability string?
ChannelUserInfo = {}

---@return ChannelUserInfo
function ChannelUserInfo.New() end

---Leaves fading after-images of a skinned mesh. Each ghost type bakes its poses during its first show and reuses them in later ones, until the model wears another mesh. It runs on real time.
---@class CharacterGhost : Engine.Behaviour
---@field Material Engine.Material? # The material that new ghosts get an instance of; it needs the property "_Alpha".
---@field Root Engine.Transform? # The parent of new ghosts; null leaves them at the root of the scene.
CharacterGhost = {}

---@param go Engine.GameObject
---@return CharacterGhost
function CharacterGhost.Bind(go) end

---@param num integer
function CharacterGhost:SetMaxGhostTypeNum(num) end

---@param factor number
function CharacterGhost:SetSpeedFactor(factor) end

---Changes the source of the poses, which destroys all ghosts.
---@param renderer Engine.SkinnedMeshRenderer?
function CharacterGhost:SetSkinnedMeshRenderer(renderer) end

---Starts a show in place of the running one. It ends when the last ghost would be due.
---@param type integer
---@param maxGhostNum integer
---@param maxConcurrentGhostNum integer # Ignored; scripts still pass it.
---@param timeInterval number
function CharacterGhost:ShowGhost(type, maxGhostNum, maxConcurrentGhostNum, timeInterval) end

---Ends the running show after at most this many seconds.
---@param time number
function CharacterGhost:Stop(time) end

---Shows a whole texture as a disc or a pie, without a mask.
---@class CircleRawImage : Engine.UI.RawImage
---@field SegmentCount integer
CircleRawImage = {}

---Sits on a camera and turns each tap into a click on the nearest `Clickable`, or else on the ground.
---@class ClickManager : Engine.Behaviour
---@field Instance ClickManager? # The manager that was created last, among those that exist. Static. Read-only.
ClickManager = {}

---Adds a handler and returns all handlers combined.
---@param clickDelegate fun(hit: Engine.RayHit)
---@return (fun(hit: Engine.RayHit))?
function ClickManager:ListenClickGround(clickDelegate) end

---@param clickDelegate (fun(hit: Engine.RayHit))?
function ClickManager:UnlistenClickGround(clickDelegate) end

---Ignores taps between a rectangle's two offsets, which are taken as screen pixels.
---@param rect_transform Engine.RectTransform
function ClickManager:SetResearveArea(rect_transform) end

---Something that can be tapped: one listener for any number of `Clickable` colliders.
---@class ClickableObject : Engine.Behaviour
ClickableObject = {}

---@param listener (fun())?
function ClickableObject:SetClickListener(listener) end

---Enables or disables all its colliders.
---@param enabled boolean
function ClickableObject:SetClickable(enabled) end

---The device's clipboard.
---@class ClipboardTool
ClipboardTool = {}

---@param text string
function ClipboardTool.CopyTextToClipboard(text) end

---@return string
function ClipboardTool.GetTextClipboard() end

---Moves and scales its object along curves that run over the fraction of the move's time. What a pool takes back in between is at the end of its way when it is next seen, and calls nobody back.
---@class CurveMove : Engine.Behaviour
CurveMove = {}

---@param distance_unit Vector3 # The local offset at which the curves have the value 1.
---@param total_time number # Seconds.
---@param move_end_callback? (fun())? # Called at the end, but not after `StopMove`.
function CurveMove:Move(distance_unit, total_time, move_end_callback) end

---@param target_local_pos Vector3
---@param total_time number
---@param move_end_callback? (fun())?
function CurveMove:MoveTo(target_local_pos, total_time, move_end_callback) end

---@return boolean
function CurveMove:IsMoveing() end

function CurveMove:StopMove() end

---Device information and system services.
---@class DeviceTool
DeviceTool = {}

---@return string
function DeviceTool.GetDeviceID() end

---@return string
function DeviceTool.GetVersion() end

---@return boolean
function DeviceTool.GetNetworkAccessibility() end

---Ends the program.
function DeviceTool.Quit() end

---@param brightness number # From 0 to 1.
function DeviceTool.SetScreenBrightness(brightness) end

---@return number
function DeviceTool.GetScreenBrightness() end

---What the user has set outside the game.
---@return number
function DeviceTool.GetUserScreenBrightness() end

---The part of the screen between two notches of the reported size, one on each side.
---@return Engine.Rect safeArea # Pixels.
---@return integer width # The width that the area refers to; 0 means the screen's.
---@return integer height # The height that the area refers to; 0 means the screen's.
function DeviceTool.GetScreenSafeArea() end

---The part of the screen between two notches of the reported size, one on each side.
---@return Engine.Rect safeArea # Pixels.
---@return integer width # The width that the area refers to; 0 means the screen's.
---@return integer height # The height that the area refers to; 0 means the screen's.
function DeviceTool.GetScreenSafeArea2() end

---The part of the screen that the device itself calls safe; empty if it says nothing.
---@return Engine.Rect safeArea
---@return integer width
---@return integer height
function DeviceTool.GetScreenSafeAreaFix() end

---@return number
function DeviceTool.GetHomeSafeHeight() end

---The path of the file that extends the installed package.
---@return string
function DeviceTool.GetObbFilePath() end

---@return boolean
function DeviceTool.IsEmulator() end

---@param data string
---@return string
function DeviceTool.IsEmulator2(data) end

---@return boolean
function DeviceTool.IsAndroid64() end

function DeviceTool.RestartApplication() end

---@param data string
---@return boolean
function DeviceTool.UpdateApk(data) end

---@param url string
---@param type integer
---@param tileName string
function DeviceTool.OpenWebView(url, type, tileName) end

---The device's own message boxes. They are shown at once; the picked button's action runs later.
---@class DialogManager
DialogManager = {}

---@param title string?
---@param message string
---@param buttonLabel string
---@param buttonListener (fun())?
function DialogManager.ShowMessage(title, message, buttonLabel, buttonListener) end

---@param title string?
---@param message string
---@param confirmLabel string
---@param confirmListener (fun())?
---@param cancelLabel string
---@param cancelListener (fun())?
function DialogManager.ShowConfirm(title, message, confirmLabel, confirmListener, cancelLabel, cancelListener) end

---The buffers through which downloads go to the disk. Scripts make as many of each size as they want; the host calls `Update` in every frame.
---@class DownloadBufferMgr
---@field MinWriteSize integer # The minimum number of bytes in one flush. Static.
---@field WriteCD number # Seconds between two writes of one download; a higher priority shortens them. Static.
---@field IsDebug boolean # Enables the statistics overlay. Static.
DownloadBufferMgr = {}

---Adds a free buffer.
---@param size integer # The capacity in bytes; 0 writes everything straight to the disk.
function DownloadBufferMgr.CreateBuffer(size) end

---Destroys buffers of one size, free ones first.
---@param size integer # The capacity in bytes.
---@param count? integer # How many to destroy; a value below 1 means all.
function DownloadBufferMgr.DestoryBuffer(size, count) end

---@param isGameStop? boolean # Suppresses the completion callbacks of running downloads.
function DownloadBufferMgr.DestoryAllBuffer(isGameStop) end

function DownloadBufferMgr.OnGameStop() end

---Runs once per frame.
function DownloadBufferMgr.Update() end

---Writes the body of a web request to a file while it arrives.
---@class DownloadHandlerBundle : Engine.Networking.DownloadHandler
DownloadHandlerBundle = {}

---@param path string # The file.
---@param size integer # The expected bytes; any other number is a failure.
---@param cb (fun(arg1: boolean, arg2: integer))? # Receives whether the file was written, and the user data.
---@param cbData integer # User data for the callback.
---@return DownloadHandlerBundle
---@overload fun(path: string, size: integer, cb: (fun(arg1: boolean, arg2: integer))?, cbData: integer, preallocatedBufferSize: integer): DownloadHandlerBundle
function DownloadHandlerBundle.New(path, size, cb, cbData) end

---How eagerly the file is written; 0 writes everything at once.
---@param priority integer
function DownloadHandlerBundle:SetPriority(priority) end

---The request has ended, whether or not it succeeded.
function DownloadHandlerBundle:OnDestroy() end

---A dropdown that reports when its list opens and closes, and switches objects such as its arrow to match.
---@class DropdownEx : Engine.UI.Dropdown
---@field activeGameObject List<Engine.GameObject>? # Active only while the list is open.
---@field inactiveGameObject List<Engine.GameObject>? # Active only while the list is closed.
---@field OnShowStatusChange (fun(obj: boolean))?
---@field ListShowStatus boolean
DropdownEx = {}

---@param value boolean
function DropdownEx:ShowGameObject(value) end

---@param func (fun(obj: boolean))?
function DropdownEx:AddListChangeListener(func) end

---@param func (fun(obj: boolean))?
function DropdownEx:RemoveListChangeListener(func) end

---The editor's hook for loading assets from loose files. The player has no loose files, so callers fall back to bundles.
---@class EditorResourceMgr
EditorResourceMgr = {}

---@param bundleName string?
---@param assetName string?
---@return boolean
function EditorResourceMgr.IsExistsAsset(bundleName, assetName) end

---@param bundleName string?
---@param assetName string?
---@return Engine.GameObject?
function EditorResourceMgr.LoadGameObject(bundleName, assetName) end

---@generic T
---@param bundleName string?
---@param assetName string?
---@param type T?
---@return T?
function EditorResourceMgr.LoadObject(bundleName, assetName, type) end

---@param bundleName string?
---@param assetName string?
---@param loadSceneMode Engine.SceneManagement.SceneLoadMode
---@return boolean
function EditorResourceMgr.LoadLevelSync(bundleName, assetName, loadSceneMode) end

---@param bundleName string?
---@param assetName string?
---@param loadSceneMode Engine.SceneManagement.SceneLoadMode
---@return Engine.AsyncOperation?
function EditorResourceMgr.LoadLevelAsync(bundleName, assetName, loadSceneMode) end

---@param instance Engine.GameObject?
---@param prefab Engine.GameObject?
function EditorResourceMgr.CacheOrginalInstanceMapping(instance, prefab) end

function EditorResourceMgr.SweepOriginalInstanceIdMap() end

---@param asset Engine.EngineObject?
---@return string
function EditorResourceMgr.GetAssetPath(asset) end

function EditorResourceMgr.OutputAssetPathMap() end

---@param instance Engine.GameObject?
---@param bundleName string?
---@param assetName string?
---@return boolean
function EditorResourceMgr.IsCanLoadAssetInGameObj(instance, bundleName, assetName) end

---Plays all particle systems, animators and legacy animations below it as one effect. Counted from `Play`, it starts at `delay`, stops at `Duration` unless it loops, and finishes at `Duration` + `Fadeout`, or when it is stopped, if that is later.
---@class EffectControl : Engine.Behaviour
---@field IsLooping boolean
---@field IsNoScalable boolean # Tells scripts not to scale the effect with its actor. Read-only.
---@field Duration number
---@field Fadeout number
---@field IsPaused boolean # Read-only.
---@field IsStopped boolean # Read-only.
---@field PlaybackSpeed number # The speed of the effect's clock and of all its parts.
---@field FadeoutEvent Event # Raised when the effect stops and begins to fade out; each handler runs once. Handlers: `fun()`.
---@field FinishEvent Event # Raised when the effect has faded out; each handler runs once. Spawners release the instance here. Handlers: `fun()`.
EffectControl = {}

---Rewinds the clock and drops all handlers; call it before replaying an effect.
function EffectControl:Reset() end

function EffectControl:Play() end

---Stops emitting and animating; living particles fade out.
function EffectControl:Stop() end

function EffectControl:Pause() end

function EffectControl:Resume() end

---Replaces all finish handlers.
---@param callback (fun())?
function EffectControl:WaitFinsh(callback) end

---Replaces all fade-out handlers.
---@param callback (fun())?
function EffectControl:WaitFadout(callback) end

---Gives all instances of an effect prefab, known by its name, one band of sorting orders.
---@class EffectOrderGroup
EffectOrderGroup = {}

---Call this once for each instance: every call adds the offset.
---@param effectObj Engine.GameObject?
function EffectOrderGroup.RefreshRenderOrder(effectObj) end

---Forgets the bands of all names; a restart does so by itself.
function EffectOrderGroup.OnGameStop() end

EmojiTextSpace = {}

---An emoji table as a data asset.
---@class EmojiTextSpace.EmojiTableObject : Engine.DataAsset
---@field emojiCount integer # A number for the game's scripts; the runtime goes by the list.
---@field emojiInfoTabs List<any>
EmojiTextSpace.EmojiTableObject = {}

---@return EmojiTextSpace.EmojiTableObject
function EmojiTextSpace.EmojiTableObject.New() end

---A text with emoji, clickable spans, underlines and flashing spans, which sizes its rectangle to its content.
---@class EmojiTextSpace.EmojiText : Engine.UI.Text
---@field drawRect boolean # Kept for scripts that set it; it has no effect. Static.
---@field ButtonScale Vector2 # Scales the hit rectangles of buttons about their centres.
---@field workingRowWidth number # The width at which the text wraps. Read-only.
---@field minRowWidth number # Read-only.
---@field lineMode EmojiTextSpace.LineMode
---@field lineScale number # The thickness of lines, as a fraction of the underscore's height.
---@field lineOffset number # Raises lines, in font pixels.
---@field IconScale number # The size of normal emoji as a multiple of the font size. Like the next two, it applies from the next text on.
---@field BigIconScale number
---@field LongIconScale number
---@field Padding Vector2 # Added to the measured size of the text.
---@field AutoPadding boolean # A flag for the game's scripts; changing it sizes the rectangle again.
EmojiTextSpace.EmojiText = {}

---Sets the listener of a button number; it gets the screen position of the press.
---@param action (fun(arg1: number, arg2: number))?
---@param index integer
function EmojiTextSpace.EmojiText:AddClickListener(action, index) end

---@param index integer
function EmojiTextSpace.EmojiText:RemoveClickListener(index) end

---Replaces the table by tab-separated rows under a header line: label, key, cell count, x, y, width, height, flags.
---@param text string
function EmojiTextSpace.EmojiText.BuildEmojiLookUp(text) end

---Replaces the table by a list of entries.
---@param list any[]|List<any>
function EmojiTextSpace.EmojiText.BuildEmojiLookUpNew(list) end

---Empties the text and removes all click listeners.
function EmojiTextSpace.EmojiText:Clear() end

---@return Vector2
function EmojiTextSpace.EmojiText:GetRectSize() end

---Where the line of a line span runs: above, through or below the characters.
---@enum EmojiTextSpace.LineMode
EmojiTextSpace.LineMode = {
  Top = 0,
  Middle = 1,
  Under = 2,
}

---Obfuscates protected game files and the names of cache folders. The key comes from the platform; without one, paths stay as they are and no file is decrypted.
---@class EncryptMgr
EncryptMgr = {}

---@return EncryptMgr
function EncryptMgr.New() end

---Asks the platform for the key and enables file and path obfuscation; without a key it disables file obfuscation.
function EncryptMgr.InitEncryptKey() end

---@param isEncrypt boolean
function EncryptMgr.SetIsEncryptPath(isEncrypt) end

---@return boolean
function EncryptMgr.IsEncryptAsset() end

---Puts a word in front of each name in a relative path. A folder and the path below it can be obfuscated one by one.
---@param path string
---@return string
function EncryptMgr.GetEncryptPath(path) end

---The text of a protected file; empty if there is none or protection is off.
---@param path string
---@return string
function EncryptMgr.ReadEncryptFile(path) end

---Writes a decrypted copy of a protected file, unless a complete copy exists.
---@param path string
---@param targetPath string
---@return boolean # False if there is no such file or protection is off.
function EncryptMgr.DecryptAssetBundle(path, targetPath) end

---Decrypts a protected file that shipped with the game into the user's data, once.
---@param path string
---@return string # The copy's path; empty if there is no such file or protection is off.
function EncryptMgr.DecryptAgentAssets(path) end

Engine = {}

---The legacy animation component: plays one clip at a time, without a controller. When it stops, the last pose stays.
---Exists after `require("Engine.Animation")`.
---@class Engine.Animation : Engine.AnimationPlayer
---@field Clip Engine.AnimationClip? # The default clip, which may be null.
---@field PlayAutomatically boolean # Plays the default clip from its start whenever the component is enabled.
---@field IsPlaying boolean # Read-only.
---@field States List<Engine.AnimationState> # One state for each clip, that of the default clip included. Read-only.
---@field DefaultState Engine.AnimationState? # The state of the default clip; null without one. Read-only.
Engine.Animation = {}

---The state of the clip with this name, or null.
---@param name string
---@return Engine.AnimationState?
function Engine.Animation:GetState(name) end

---@param clip Engine.AnimationClip
function Engine.Animation:AddClip(clip) end

---Plays the default clip; false if there is none.
---@return boolean
---@overload fun(self: Engine.Animation, name: string): boolean
function Engine.Animation:Play() end

---Stops and rewinds.
function Engine.Animation:Stop() end

---Keyframed motion of the transforms of a hierarchy. Its tracks must not change once it has been played or measured.
---Exists after `require("Engine.AnimationClip")`.
---@class Engine.AnimationClip : Engine.DataAsset
---@field WrapMode Engine.WrapMode # How the legacy `Animation` continues after the end. Animator states have their own loop flag.
---@field Length number # The time of the last key, in seconds. Read-only.
Engine.AnimationClip = {}

---A cubic Hermite curve; it is clamped outside its keys by default and is 0 without keys.
---@class Engine.AnimationCurve
---@field PreWrapMode Engine.WrapMode
---@field PostWrapMode Engine.WrapMode
---@field Keys List<Engine.Keyframe> # The keys in order of time; reading gives a copy.
---@field Length integer # Read-only.
Engine.AnimationCurve = {}

---@param ... Engine.Keyframe
---@return Engine.AnimationCurve
function Engine.AnimationCurve.New(...) end

---@param fromTime number
---@param fromValue number
---@param toTime number
---@param toValue number
---@return Engine.AnimationCurve
function Engine.AnimationCurve.Linear(fromTime, fromValue, toTime, toValue) end

---@param fromTime number
---@param fromValue number
---@param toTime number
---@param toValue number
---@return Engine.AnimationCurve
function Engine.AnimationCurve.Smooth(fromTime, fromValue, toTime, toValue) end

---Adds a key and returns its index, or −1 if that time has one already.
---@param key Engine.Keyframe
---@return integer
function Engine.AnimationCurve:AddKey(key) end

---@param time number
---@return number
function Engine.AnimationCurve:Evaluate(time) end

---A named moment of a clip, such as a footstep, which is reported when playback passes it.
---@class Engine.AnimationEvent
---@field Time number # Seconds into the clip.
---@field Name string
---@field Parameter string
Engine.AnimationEvent = {}

---The base of the components that play clips on the transforms of their object and its descendants.
---@class Engine.AnimationPlayer : Engine.Behaviour
---@field EventRaised Event # Raised in the animation step for each event of a clip that playback has passed. Handlers: `fun(obj: Engine.AnimationEvent)`.
Engine.AnimationPlayer = {}

---The playback of one clip of an `Animation`.
---Exists after `require("Engine.AnimationState")`.
---@class Engine.AnimationState
---@field Clip Engine.AnimationClip # Read-only.
---@field Name string # Read-only.
---@field Length number # Seconds at speed 1. Read-only.
---@field Speed number
---@field WrapMode Engine.WrapMode
---@field Time number # Seconds played; it goes on counting when the clip loops.
---@field NormalizedTime number
Engine.AnimationState = {}

---Plays a controller's state machines on its object. Once it has played, enabling it again, or its object, restarts it with the default states and parameters; until then everything stays readable. Without a controller, calls do nothing and getters return zero.
---@class Engine.Animator : Engine.AnimationPlayer
---@field Controller Engine.AnimatorControllerAsset? # Assigning another controller starts it from its default states.
---@field Speed number # Multiplies the speed of all states and cross-fades.
---@field CullingMode AnimatorCullingMode
---@field KeepStateOnDisable boolean # Makes the animator resume, instead of restart, when it is enabled again.
---@field IsInitialized boolean # True while the animator is active and has a controller to play. Read-only.
---@field Parameters List<Engine.AnimatorParameter> # The controller's parameters in order, with their defaults. Read-only.
---@field LayerCount integer # Read-only.
Engine.Animator = {}

---The hash of a state or parameter name: the CRC-32 of its UTF-8 bytes. Prefabs store it, so it never changes.
---@param name string?
---@return integer
function Engine.Animator.StringToHash(name) end

---Advances by this many seconds and writes the pose at once, whether or not the animator is enabled or visible.
---@param seconds number
function Engine.Animator:Update(seconds) end

---Looks the animated transforms and the renderers up again, and restarts from the default states.
function Engine.Animator:Rebind() end

---@param hash integer
---@return number
---@overload fun(self: Engine.Animator, name: string): number
function Engine.Animator:GetFloat(hash) end

---@param hash integer
---@param value number
---@overload fun(self: Engine.Animator, name: string, value: number)
function Engine.Animator:SetFloat(hash, value) end

---@param hash integer
---@return integer
---@overload fun(self: Engine.Animator, name: string): integer
function Engine.Animator:GetInteger(hash) end

---@param hash integer
---@param value integer
---@overload fun(self: Engine.Animator, name: string, value: integer)
function Engine.Animator:SetInteger(hash, value) end

---@param hash integer
---@return boolean
---@overload fun(self: Engine.Animator, name: string): boolean
function Engine.Animator:GetBool(hash) end

---@param hash integer
---@param value boolean
---@overload fun(self: Engine.Animator, name: string, value: boolean)
function Engine.Animator:SetBool(hash, value) end

---@param hash integer
---@overload fun(self: Engine.Animator, name: string)
function Engine.Animator:SetTrigger(hash) end

---@param hash integer
---@overload fun(self: Engine.Animator, name: string)
function Engine.Animator:ResetTrigger(hash) end

---@param hash integer
---@return boolean
function Engine.Animator:HasParameter(hash) end

---The index of the layer with this name, or −1.
---@param name string
---@return integer
function Engine.Animator:GetLayerIndex(name) end

---@param layer integer
---@return number
function Engine.Animator:GetLayerWeight(layer) end

---The first layer always has the weight 1.
---@param layer integer
---@param weight number
function Engine.Animator:SetLayerWeight(layer, weight) end

---The state that a layer is in; during a cross-fade, the one that it is leaving.
---@param layer integer
---@return Engine.AnimatorStateInfo
function Engine.Animator:GetCurrentStateInfo(layer) end

---The state that a layer is fading to; empty outside a cross-fade.
---@param layer integer
---@return Engine.AnimatorStateInfo
function Engine.Animator:GetNextStateInfo(layer) end

---@param layer integer
---@return boolean
function Engine.Animator:IsInTransition(layer) end

---@param layer integer
---@param hash integer
---@return boolean
function Engine.Animator:HasState(layer, hash) end

---Switches to a state at once; its behaviours are called in the next update.
---@param hash integer # The hash of the state's name; 0 stands for the state that is playing.
---@param layer? integer # The index of the layer, or `AnyLayer`.
---@param normalizedTime? number # Where the state starts. Without it, a state that is already playing goes on.
---@overload fun(self: Engine.Animator, name: string, layer?: integer, normalizedTime?: number)
function Engine.Animator:Play(hash, layer, normalizedTime) end

---Like `Play`, but fades to the state over some seconds.
---@param hash integer
---@param seconds number
---@param layer? integer
---@param normalizedTime? number
---@overload fun(self: Engine.Animator, name: string, seconds: number, layer?: integer, normalizedTime?: number)
function Engine.Animator:CrossFade(hash, seconds, layer, normalizedTime) end

---@param eventName string
---@return Engine.WaitInstruction
---@overload fun(self: Engine.Animator, eventName: string, complete: (fun(arg1: string, arg2: Engine.AnimatorStateInfo)))
function Engine.Animator:WaitEvent(eventName) end

---@param eventName string
---@param handler fun(arg1: string, arg2: Engine.AnimatorStateInfo)
---@return SignalHandle
function Engine.Animator:ListenEvent(eventName, handler) end

---The clip with this name, or the one that overrides it; null if there is none.
---@param name string
---@return Engine.AnimationClip?
function Engine.Animator:GetAnimationClip(name) end

---What an `Animator` plays: a controller, or an override controller that replaces the clips of one.
---@class Engine.AnimatorControllerAsset : Engine.DataAsset
---@field Clips List<Engine.AnimationClip> # The clips of all states in order, each once. Read-only.
Engine.AnimatorControllerAsset = {}

---Plays the state machines of a controller with other clips, which replace the originals by name.
---@class Engine.AnimatorOverrideController : Engine.AnimatorControllerAsset
---@field Controller Engine.AnimatorControllerAsset? # The controller whose clips are replaced. Setting another override controller takes the one that it is based on.
Engine.AnimatorOverrideController = {}

---@return Engine.AnimatorOverrideController
function Engine.AnimatorOverrideController.New() end

---The clip that is played for the original of this name: its replacement, else itself, or null if there is none.
---@param name string
---@return Engine.AnimationClip?
function Engine.AnimatorOverrideController:GetClip(name) end

---Replaces the clip of this name, also in animators that are playing it; null brings the original back.
---@param name string
---@param clip Engine.AnimationClip?
function Engine.AnimatorOverrideController:SetClip(name, clip) end

---A variable of a controller, which the game sets and transitions test.
---@class Engine.AnimatorParameter
---@field Name string
---@field Type Engine.AnimatorParameterType
---@field NameHash integer # Read-only.
---@field DefaultFloat number # Read-only.
---@field DefaultInt integer # Read-only.
---@field DefaultBool boolean # Read-only.
Engine.AnimatorParameter = {}

---The type of an animator parameter. Prefabs store the numeric values.
---@enum Engine.AnimatorParameterType
Engine.AnimatorParameterType = {
  Float = 1,
  Int = 3,
  Bool = 4,
  ---A boolean that is reset by the transition that it enables.
  Trigger = 9,
}

---A snapshot of the playback of one state.
---@class Engine.AnimatorStateInfo
---@field ShortNameHash integer # The `StringToHash` of the state's name; 0 if there is no state.
---@field NormalizedTime number # The integer part counts finished loops, the fraction is the progress. A state that doesn't loop stops at 1.
---@field Length number # The length of the clip in seconds, at speed 1.
---@field Speed number
---@field SpeedMultiplier number # The value of the state's speed parameter; 1 if it has none.
---@field Loop boolean
Engine.AnimatorStateInfo = {}

---@param name string
---@return boolean
function Engine.AnimatorStateInfo:IsName(name) end

---Whether anisotropic filtering is off, as each texture says, or forced on for all textures with mips.
---@enum Engine.AnisotropicFiltering
Engine.AnisotropicFiltering = {
  Off = 0,
  PerTexture = 1,
  Forced = 2,
}

---The running application: its identity, its folders, and its focus, pause and low-memory notifications.
---@class Engine.Application
---@field ProductName string # Static. Read-only.
---@field Version string # Static. Read-only.
---@field InstallerName string # Static. Read-only.
---@field IsDevelopmentBuild boolean # Static. Read-only.
---@field Platform Engine.Platform # Static. Read-only.
---@field DataFolder string # Static. Read-only.
---@field StreamingAssetsFolder string # Static. Read-only.
---@field PersistentDataFolder string # Static. Read-only.
---@field SystemLanguage Engine.SystemLanguage # Static. Read-only.
---@field IsPlaying boolean # True from `Start` until the program begins to end: objects that are made on first use are not made again after that. Static. Read-only.
---@field HasFocus boolean # Static. Read-only.
---@field IsPaused boolean # Static. Read-only.
---@field LowMemory Event # Raised on the main thread when the program should free as much memory as it can. Static. Handlers: `fun()`.
Engine.Application = {}

---Quits after this frame.
function Engine.Application.Quit() end

---An asynchronous asset load. Reading the result early completes the load synchronously. An asset that isn't there is not an error: the result is null.
---@class Engine.AssetLoad : Engine.AsyncOperation
---@field Asset Engine.EngineObject? # Read-only.
---@field Assets List<Engine.EngineObject> # All requested assets, in packing order. Read-only.
Engine.AssetLoad = {}

---An asynchronous operation. Its state changes only on the main thread at the start of a frame, so all polls within one frame agree.
---@class Engine.AsyncOperation : Engine.WaitInstruction
---@field IsDone boolean # Read-only.
---@field Progress number # The completed fraction, from 0 to 1. Read-only.
---@field Error string? # The error message; null while running and after success. Read-only.
---@field Completed Event # Raised once on completion; a handler added after that is called immediately. Handlers: `fun(obj: Engine.AsyncOperation)`.
Engine.AsyncOperation = {}

Engine.Audio = {}

---A named volume that many sources share, such as music or effects; groups can be nested.
---@class Engine.Audio.AudioMixerGroup : Engine.DataAsset
---@field Volume number
---@field Parent Engine.Audio.AudioMixerGroup?
Engine.Audio.AudioMixerGroup = {}

---A sound, resampled to the mixer's sample rate. A long one is decoded while it plays.
---@class Engine.AudioClip : Engine.EngineObject
---@field Channels integer # Read-only.
---@field Length number # Seconds. Read-only.
Engine.AudioClip = {}

---The point from which spatial sounds are heard. Of several, the one enabled last is used; while all are off, the one that was switched off last.
---@class Engine.AudioListener : Engine.Behaviour
Engine.AudioListener = {}

---Plays one sound at a time, from where its object is.
---@class Engine.AudioSource : Engine.Behaviour
---@field Clip Engine.AudioClip? # Another clip ends the one that plays.
---@field MixerGroup Engine.Audio.AudioMixerGroup?
---@field Volume number
---@field Pitch number # Playback speed and pitch; 1 is as recorded.
---@field Loop boolean
---@field SpatialBlend number # From 0, the same volume everywhere, to 1, heard from where the object is.
---@field NearDistance number # Metres up to which a spatial sound keeps its full volume.
---@field FarDistance number # Metres beyond which a spatial sound is silent.
---@field IsPlaying boolean # True from the call that plays on, also during its delay, until the end of the frame in which the sound ends. Read-only.
---@field PlaybackPosition number # Seconds into the clip, 0 after its end. Set it after the clip; playing begins or goes on there.
Engine.AudioSource = {}

function Engine.AudioSource:Play() end

---Plays after seconds of real time.
---@param delay number
function Engine.AudioSource:PlayDelayed(delay) end

function Engine.AudioSource:Stop() end

---A component that receives frame callbacks and can be disabled. Only overridden callbacks are called.
---@class Engine.Behaviour : Engine.Component
---@field Enabled boolean
Engine.Behaviour = {}

---@param routine Engine.Routine?
function Engine.Behaviour:StopRoutine(routine) end

function Engine.Behaviour:StopAllRoutines() end

---An axis-aligned bounding box (AABB), given by its centre and half extents.
---@class Engine.Bounds
---@field Center Vector3
---@field Min Vector3 # Read-only.
---@field Max Vector3 # Read-only.
---@field Size Vector3 # Read-only.
Engine.Bounds = {}

---An axis-aligned bounding box (AABB), given by its centre and half extents.
---@param center Vector3
---@param extents Vector3
---@return Engine.Bounds
function Engine.Bounds.New(center, extents) end

---@param min Vector3
---@param max Vector3
---@return Engine.Bounds
function Engine.Bounds.FromMinMax(min, max) end

---@param point Vector3
---@overload fun(self: Engine.Bounds, box: Engine.Bounds)
function Engine.Bounds:Encapsulate(point) end

---@param point Vector3
---@return boolean
function Engine.Bounds:Contains(point) end

---@param other Engine.Bounds
---@return boolean
function Engine.Bounds:Intersects(other) end

---@param point Vector3
---@return number
function Engine.Bounds:SquaredDistance(point) end

---A box along the object's own axes.
---Exists after `require("Engine.BoxCollider")`.
---@class Engine.BoxCollider : Engine.Collider
---@field Center Vector3
---@field Size Vector3
Engine.BoxCollider = {}

---A 2D collider in the shape of a rectangle, centred on its offset.
---@class Engine.BoxCollider2D : Engine.Collider2D
---@field Size Vector2
Engine.BoxCollider2D = {}

---An open file of assets. It holds what was loaded from it until it is closed or unused assets are swept. Once closed it equals null.
---@class Engine.Bundle : Engine.EngineObject
---@field Path string # The file that the bundle was opened from. Read-only.
---@field AssetNames List<string> # The full names of all assets in packing order: lower case, "/" between folders, with extension. Read-only.
Engine.Bundle = {}

---Whether the bundle has an asset of this name; see `Load`.
---@param name string
---@return boolean
function Engine.Bundle:Contains(name) end

---Closes the file. Objects that were loaded from it are destroyed or stay with whoever uses them; loads that are still running finish with null.
---@param destroyObjects boolean
function Engine.Bundle:Close(destroyObjects) end

---The asset of this name and type, loaded synchronously; null if there is none. The name may be the full one or the end of it behind a "/", with or without extension, in any case. The same asset gives the same object as long as that lives.
---@generic T
---@param name string
---@param type T
---@return T?
function Engine.Bundle:Load(name, type) end

---Like `Load`, but workers read and decode, and the main thread does the rest within a per-frame budget.
---@param name string
---@param type table
---@return Engine.AssetLoad
function Engine.Bundle:LoadAsync(name, type) end

---All objects of one asset that have this type, each under its own name: the meshes of a model, for example.
---@param name string
---@param type table
---@return List<Engine.EngineObject>
function Engine.Bundle:LoadAll(name, type) end

---@param name string
---@param type table
---@return Engine.AssetLoad
function Engine.Bundle:LoadAllAsync(name, type) end

---Opens a file. Returns null and logs a warning if it is missing, truncated or not a bundle.
---@param path string
---@return Engine.Bundle?
function Engine.Bundle.Open(path) end

---Like `Open`, but a worker reads the file.
---@param path string
---@return Engine.BundleOpenRequest
function Engine.Bundle.OpenAsync(path) end

---@param destroyObjects boolean
function Engine.Bundle.CloseAll(destroyObjects) end

---Unloads every asset that came from a bundle and is no longer referenced. Runs a full garbage collection.
function Engine.Bundle.SweepUnused() end

---Names all bundles of a build, with the hash and the dependencies of each.
---@class Engine.BundleManifest : Engine.EngineObject
---@field AllBundles List<string> # Read-only.
---@field AllBundlesWithVariants List<string> # The bundles that come in several variants. The packer produces no variants. Read-only.
Engine.BundleManifest = {}

---The bundle's hash, or zero for a bundle that isn't listed.
---@param bundle string
---@return Engine.Hash128
function Engine.BundleManifest:GetHash(bundle) end

---The transitive dependencies of a bundle, without the bundle itself and without duplicates.
---@param bundle string
---@return List<string>
function Engine.BundleManifest:GetAllDependencies(bundle) end

---A short string that differs between versions of the game's assets: it depends on the hashes of all bundles.
---@return string
function Engine.BundleManifest:CalculateVersion() end

---The asynchronous opening of a bundle file.
---@class Engine.BundleOpenRequest : Engine.AsyncOperation
---@field Bundle Engine.Bundle? # Null until it is done, and if the file is not a bundle. Read-only.
Engine.BundleOpenRequest = {}

---Renders the scene from its transform, looking along its forward axis.
---@class Engine.Camera : Engine.Behaviour
---@field Depth number # Among the cameras of one target, lower ones draw first.
---@field ClearMode Engine.CameraClear
---@field BackgroundColor Color
---@field CullingMask integer # A bit for each layer that the camera sees.
---@field TargetTexture Engine.RenderTexture? # The texture that the camera draws into; null for the screen.
---@field Viewport Engine.Rect # The viewport, as fractions of the target's size.
---@field AllowHdr boolean # Lets the camera render into an HDR intermediate target.
---@field DepthTextureMode Engine.DepthTextureMode
---@field Sky Engine.Material? # The camera's own sky material; null uses the scene's.
---@field Main Engine.Camera? # The first running camera tagged "MainCamera", or null. Static. Read-only.
---@field PixelRect Engine.Rect # The viewport, in pixels. Read-only.
---@field PixelWidth integer # Read-only.
---@field PixelHeight integer # Read-only.
---@field Near number
---@field Far number
---@field FieldOfView number # The vertical field of view, in degrees.
---@field Orthographic boolean
---@field OrthographicSize number # Half of the height that an orthographic camera sees, in metres.
---@field Aspect number # Width divided by height of the viewport. Once set it stays until `ResetAspect`.
---@field Projection Engine.Matrix4 # From camera space to clip space. Once set it stays until `ResetProjection`.
---@field WorldToCamera Engine.Matrix4 # From the world to camera space, which looks down −z. Once set it stays until `ResetWorldToCamera`.
Engine.Camera = {}

function Engine.Camera:ResetAspect() end

function Engine.Camera:ResetProjection() end

function Engine.Camera:ResetWorldToCamera() end

---Viewport coordinates (0 to 1 from the lower left) and view depth; x and y are mirrored behind the camera.
---@param world Vector3
---@return Vector3
function Engine.Camera:WorldToViewport(world) end

---@param position Vector3
---@return Vector3
function Engine.Camera:ViewportToWorld(position) end

---Pixels from the lower left of the target, and the view depth.
---@param world Vector3
---@return Vector3
function Engine.Camera:WorldToScreen(world) end

---@param position Vector3
---@return Vector3
function Engine.Camera:ScreenToWorld(position) end

---The ray from the near plane through a pixel.
---@param position Vector2
---@return Engine.Ray
function Engine.Camera:ScreenToRay(position) end

---Renders the camera now, even if it is disabled. It may be called from the callbacks of another camera.
function Engine.Camera:Render() end

---What a camera clears its viewport to before drawing.
---@enum Engine.CameraClear
Engine.CameraClear = {
  Sky = 1,
  Color = 2,
  Depth = 3,
  Nothing = 4,
}

---Draws the graphics below its object. A nested canvas is batched with its parent canvas, in hierarchy order, unless it overrides sorting. Disabling a root canvas hides the canvases nested in it too.
---@class Engine.Canvas : Engine.UI.UiBehaviour
---@field Mode Engine.CanvasMode # The render mode of a root canvas; nested canvases follow their root.
---@field WorldCamera Engine.Camera? # The camera that a canvas in `Camera` mode sits in front of, also used for raycasts.
---@field PlaneDistance number # The distance from the camera to the canvas plane.
---@field SortingOrder integer # Higher orders draw on top. A nested canvas also needs `OverrideSorting`.
---@field SortingLayer integer
---@field OverrideSorting boolean # Batches a nested canvas separately and sorts it by its own order.
---@field PixelPerfect boolean # Snaps graphics to the pixel grid.
---@field AdditionalShaderChannels integer
---@field ScaleFactor number # Screen pixels in one unit. A canvas scaler on the object sets it.
---@field IsRoot boolean # Read-only.
---@field RootCanvas Engine.Canvas # Read-only.
---@field BatchCount integer # The number of draw calls of the last canvas pass, for all graphics that are sorted with this canvas. Read-only.
Engine.Canvas = {}

---Fades everything below its object, and decides whether it can be used and hit.
---@class Engine.CanvasGroup : Engine.UI.UiBehaviour
---@field Alpha number # The opacity, multiplied with that of enclosing groups.
---@field Interactable boolean # Whether descendant controls accept input.
---@field BlocksRaycasts boolean # Whether the pointer can hit anything below.
---@field IgnoreParentGroups boolean # Ignores the settings of enclosing groups.
Engine.CanvasGroup = {}

---@param initial number
---@param to number
---@param duration number
---@return Tween.Tween
function Engine.CanvasGroup:DoAlpha(initial, to, duration) end

---@param to number
---@param seconds number
---@return Tween.Tween
function Engine.CanvasGroup:TweenAlpha(to, seconds) end

---How a canvas is rendered: as a screen overlay, in front of a camera, or in world space.
---@enum Engine.CanvasMode
Engine.CanvasMode = {
  Overlay = 0,
  Camera = 1,
  World = 2,
}

---A dynamic body: it moves by its velocity and slides along what it collides with. It is an upright capsule as large as the first solid collider on the object or below it; without one it collides with nothing. It never turns, has neither friction nor bounce, and knows no gravity but the force that it is given.
---Exists after `require("Engine.CapsuleBody")`.
---@class Engine.CapsuleBody : Engine.Behaviour
---@field Velocity Vector3 # Metres per second. A new one can slow it down or end its fall at once, but drives it only from the next physics step on, so that all jumps are equally high.
---@field Drag number # The fraction of its velocity that it loses in a second.
---@field LayerMask integer # A bit for each layer that it collides with.
Engine.CapsuleBody = {}

---Pushes during the next physics step. The body weighs 1, so a force is an acceleration.
---@param push Vector3
function Engine.CapsuleBody:AddForce(push) end

---A cylinder with round ends along one of the object's axes. It stays round whatever the scale.
---Exists after `require("Engine.CapsuleCollider")`.
---@class Engine.CapsuleCollider : Engine.Collider
---@field Center Vector3
---@field Radius number
---@field Height number # From end to end; never less than two radii.
---@field Direction integer # The axis along which it lies: 0 is x, 1 is y, 2 is z.
Engine.CapsuleCollider = {}

---Moves its object by collide-and-slide when it is told to, and at no other time. It climbs stairs, and stays on the ground down stairs and slopes. Its shape is the capsule collider on the same object, held upright.
---Exists after `require("Engine.CharacterController")`.
---@class Engine.CharacterController : Engine.Behaviour
---@field SlopeLimit number # The steepest ground, in degrees, on which it stands instead of sliding down.
---@field IsGrounded boolean # Whether the last move pressed it onto ground. Read-only.
---@field Velocity Vector3 # How far the last move got, per second of its frame. Read-only.
Engine.CharacterController = {}

---Moves by an offset in metres, without gravity.
---@param motion Vector3
function Engine.CharacterController:Move(motion) end

---Walks for one frame at a horizontal velocity, under gravity. Returns whether it is grounded.
---@param velocity Vector3
---@return boolean
function Engine.CharacterController:SimpleMove(velocity) end

---A shape that rays hit and bodies collide with. It follows its object, also within a frame.
---@class Engine.Collider : Engine.Behaviour
---@field IsTrigger boolean # Bodies pass through a trigger, and each `ITriggerListener` on its object is told which colliders enter and leave.
---@field Bounds Engine.Bounds # The axis-aligned bounding box in world space. Read-only.
Engine.Collider = {}

---Casts a ray at this collider alone.
---@param ray Engine.Ray
---@param hit Engine.RayHit
---@param maxDistance? number
---@return boolean
---@return Engine.RayHit hit
function Engine.Collider:Raycast(ray, hit, maxDistance) end

---A polygonal area in the world's x-y plane, for hit tests and triggers in the UI. There are no 2D bodies, and so few colliders that each trigger simply tests all of them.
---@class Engine.Collider2D : Engine.Behaviour
---@field IsTrigger boolean # Reports entering colliders to the `ITrigger2DHandler` components on this object.
---@field Offset Vector2 # Shifts the shape in local space.
Engine.Collider2D = {}

---Whether the shape contains a point given by its world x and y.
---@param point Vector2
---@return boolean
function Engine.Collider2D:OverlapPoint(point) end

---The base of everything attached to a game object. Its lifecycle is created → enabled → disabled → destroyed; an exception in a callback is logged and aborts only that callback.
---@class Engine.Component : Engine.EngineObject
---@field GameObject Engine.GameObject # The owning object; still readable after both have been destroyed. Read-only.
---@field Transform Engine.Transform # Read-only.
---@field IsActiveAndEnabled boolean # True while the component is enabled on an active object; already false inside `OnDisable`. Read-only.
Engine.Component = {}

---@generic T
---@param type T
---@return T?
function Engine.Component:GetComponent(type) end

---@generic T
---@param type T
---@return T
function Engine.Component:GetOrAddComponent(type) end

---@param type table
---@return boolean
function Engine.Component:HasComponent(type) end

---The object's components of a type, in component order.
---@param type table
---@return List<Engine.Component>
function Engine.Component:GetComponents(type) end

---The components of a type on this object and below it, depth first.
---@param type table
---@param includeInactive? boolean
---@return List<Engine.Component>
function Engine.Component:GetComponentsInChildren(type, includeInactive) end

---The first component of a type on this object or below it, depth first.
---@generic T
---@param type T
---@param includeInactive? boolean
---@return T?
function Engine.Component:GetComponentInChildren(type, includeInactive) end

---The first component of a type on this object or its nearest ancestor that has one.
---@generic T
---@param type T
---@param includeInactive? boolean
---@return T?
function Engine.Component:GetComponentInParent(type, includeInactive) end

---A cube texture with a mip chain, such as a sky or a reflection probe.
---@class Engine.Cubemap : Engine.Texture
Engine.Cubemap = {}

---The base of assets that hold nothing but saved fields. `OnEnable` runs after loading, creating or copying, when all fields are filled; a plain constructor call runs nothing.
---@class Engine.DataAsset : Engine.EngineObject
Engine.DataAsset = {}

---Whether a camera gives shaders its depth as "_CameraDepthTexture".
---@enum Engine.DepthTextureMode
Engine.DepthTextureMode = {
  None = 0,
  Depth = 1,
}

---Where particles start and in which direction, in the emitter's local space.
---@class Engine.EmitterShape
---@field Type Engine.EmitterShapeType
---@field Radius number
---@field Thickness number # The fraction of the radius that emits, from the rim inwards: 0 is the surface only, 1 the whole volume.
---@field Angle number # A cone's half angle in degrees.
---@field Size Vector3 # A box's edge lengths.
Engine.EmitterShape = {}

---The volume that particles start in, and the direction they start with.
---@enum Engine.EmitterShapeType
Engine.EmitterShapeType = {
  ---From a disc, upwards, fanning out by the angle.
  Cone = 0,
  ---From a ball, outwards.
  Sphere = 1,
  ---From the upper half of a ball, outwards.
  Hemisphere = 2,
  ---From a horizontal disc, outwards.
  Circle = 3,
  ---From a box, upwards.
  Box = 4,
}

---The base of scene objects, components and assets. Once destroyed it equals null, but keeps its id and stays valid as a dictionary key. `??`, `?.` and `is null` ignore destruction: use `==` or `OrNull()`.
---@class Engine.EngineObject
---@field Name string
---@field InstanceId integer # Never 0 and never used twice in a process. Read-only.
---@field IsDying boolean # True once destruction has been requested; the object is destroyed at the end of the frame. Read-only.
---@field name string
Engine.EngineObject = {}

---Destroys the object at the end of the frame. Until then it works, but searches skip it.
---@param target Engine.EngineObject?
function Engine.EngineObject.Destroy(target) end

---Destroys the object immediately.
---@param target Engine.EngineObject?
function Engine.EngineObject.DestroyNow(target) end

---Instantiates a prefab, scene object, component or data asset. A copy of "Hero" is called "Hero(Clone)", also for `Find`.
---@param parent? Engine.Transform?
---@param keepWorldTransform? boolean
---@return Engine.EngineObject
function Engine.EngineObject:Instantiate(parent, keepWorldTransform) end

Engine.EventSystems = {}

---The data of a navigation event from the arrow keys.
---@class Engine.EventSystems.AxisEventData : Engine.EventSystems.BaseEventData
---@field MoveVector Vector2
---@field Direction Engine.EventSystems.MoveDirection
Engine.EventSystems.AxisEventData = {}

---@return Engine.EventSystems.AxisEventData
function Engine.EventSystems.AxisEventData.New() end

---The data common to all UI events.
---@class Engine.EventSystems.BaseEventData
---@field SelectedObject Engine.GameObject? # The object that has the keyboard focus. Read-only.
---@field IsUsed boolean # Set by a handler that has consumed the event, so that later handlers can ignore it.
Engine.EventSystems.BaseEventData = {}

---@return Engine.EventSystems.BaseEventData
function Engine.EventSystems.BaseEventData.New() end

---Turns input into UI events. A scene needs one.
---@class Engine.EventSystems.EventSystem : Engine.Behaviour
---@field Current Engine.EventSystems.EventSystem? # The active event system, or null. Static. Read-only.
---@field DragThreshold integer # How many pixels the pointer may slip before a press becomes a drag.
---@field Selected Engine.GameObject? # The object that has the keyboard focus. Read-only.
---@field HasKeyboardFocus boolean # Whether Enter and Space activate the selected control and the arrow keys leave it. A click selects without this, so that those keys stay with the game afterwards; Tab, a text field or a call of `Select` turn it on. It is also on while a text field of the immediate GUI is edited, such as the developer tools'. Read-only.
---@field TabNavigation boolean # Whether Tab moves the focus. A game that uses the key for something else turns this off.
Engine.EventSystems.EventSystem = {}

---@param target Engine.GameObject?
function Engine.EventSystems.EventSystem:Select(target) end

---Finds everything under a pointer, topmost first.
---@param data Engine.EventSystems.PointerEventData
---@param results Engine.EventSystems.RaycastResult[]|List<Engine.EventSystems.RaycastResult>
function Engine.EventSystems.EventSystem:RaycastAll(data, results) end

---Whether the mouse, or the finger with the given id, is over a UI raycast target or the immediate GUI, such as the developer tools.
---@param pointerId? integer
---@return boolean
function Engine.EventSystems.EventSystem:IsPointerOverUi(pointerId) end

---Forwards UI events to the listeners that a prefab has set up for them.
---@class Engine.EventSystems.EventTrigger : Engine.UI.UiBehaviour
Engine.EventSystems.EventTrigger = {}

---The events that an `EventTrigger` can forward. Prefabs store the numeric values.
---@enum Engine.EventSystems.EventTriggerType
Engine.EventSystems.EventTriggerType = {
  PointerEnter = 0,
  PointerExit = 1,
  PointerDown = 2,
  PointerUp = 3,
  PointerClick = 4,
  Drag = 5,
  Drop = 6,
  Scroll = 7,
  UpdateSelected = 8,
  Select = 9,
  Deselect = 10,
  Move = 11,
  InitializePotentialDrag = 12,
  BeginDrag = 13,
  EndDrag = 14,
  Submit = 15,
  Cancel = 16,
}

---@enum Engine.EventSystems.MoveDirection
Engine.EventSystems.MoveDirection = {
  Left = 0,
  Up = 1,
  Right = 2,
  Down = 3,
  None = 4,
}

---The state of one pointer: a mouse button or a finger.
---@class Engine.EventSystems.PointerEventData : Engine.EventSystems.BaseEventData
---@field PointerId integer # −1 for the mouse, from 0 for fingers.
---@field Button Engine.PointerButton
---@field Position Vector2 # In screen pixels from the lower left.
---@field Delta Vector2 # The movement since the last event, in pixels.
---@field PressPosition Vector2 # Where the button went down.
---@field ScrollDelta Vector2 # The wheel movement, in notches.
---@field CurrentRaycast Engine.EventSystems.RaycastResult # The topmost hit under the pointer now.
---@field PressRaycast Engine.EventSystems.RaycastResult # The topmost hit when the button went down.
---@field PressedObject Engine.GameObject? # The object that handled the press, or failing that the one that handles clicks.
---@field DraggedObject Engine.GameObject? # The object that is dragged, or would be.
---@field EnteredObject Engine.GameObject? # The hovered object; it and all its ancestors have received an enter event.
---@field IsDragging boolean
---@field UseDragThreshold boolean # False makes a drag begin with the first movement.
---@field CanClick boolean # Whether releasing now counts as a click.
---@field EnterCamera Engine.Camera? # The camera that renders the hovered object; null for overlays. Read-only.
---@field PressCamera Engine.Camera? # The camera that rendered the pressed object; null for overlays. Read-only.
Engine.EventSystems.PointerEventData = {}

---@return Engine.EventSystems.PointerEventData
function Engine.EventSystems.PointerEventData.New() end

---One hit of a UI raycast.
---@class Engine.EventSystems.RaycastResult
---@field GameObject Engine.GameObject? # The object that was hit; null for a miss.
Engine.EventSystems.RaycastResult = {}

Engine.Events = {}

---Listeners in registration order. They may be added and removed during an invocation.
---@class Engine.Events.Event
Engine.Events.Event = {}

---Adds a listener; one that is added twice is called twice. Without one there is nothing to add.
---@param listener (fun())?
function Engine.Events.Event:Add(listener) end

---Removes the last addition of this listener, if there is one.
---@param listener (fun())?
function Engine.Events.Event:Remove(listener) end

---Removes the listeners added at run time; persistent calls stay.
function Engine.Events.Event:RemoveAll() end

---Listeners in registration order. They may be added and removed during an invocation.
---@class Engine.Events.Event_Vector2
Engine.Events.Event_Vector2 = {}

---Adds a listener; one that is added twice is called twice. Without one there is nothing to add.
---@param listener (fun(obj: Vector2))?
function Engine.Events.Event_Vector2:Add(listener) end

---Removes the last addition of this listener, if there is one.
---@param listener (fun(obj: Vector2))?
function Engine.Events.Event_Vector2:Remove(listener) end

---Removes the listeners added at run time; persistent calls stay.
function Engine.Events.Event_Vector2:RemoveAll() end

---Listeners in registration order. They may be added and removed during an invocation.
---@class Engine.Events.Event_bool
Engine.Events.Event_bool = {}

---Adds a listener; one that is added twice is called twice. Without one there is nothing to add.
---@param listener (fun(obj: boolean))?
function Engine.Events.Event_bool:Add(listener) end

---Removes the last addition of this listener, if there is one.
---@param listener (fun(obj: boolean))?
function Engine.Events.Event_bool:Remove(listener) end

---Removes the listeners added at run time; persistent calls stay.
function Engine.Events.Event_bool:RemoveAll() end

---Listeners in registration order. They may be added and removed during an invocation.
---@class Engine.Events.Event_float
Engine.Events.Event_float = {}

---Adds a listener; one that is added twice is called twice. Without one there is nothing to add.
---@param listener (fun(obj: number))?
function Engine.Events.Event_float:Add(listener) end

---Removes the last addition of this listener, if there is one.
---@param listener (fun(obj: number))?
function Engine.Events.Event_float:Remove(listener) end

---Removes the listeners added at run time; persistent calls stay.
function Engine.Events.Event_float:RemoveAll() end

---Listeners in registration order. They may be added and removed during an invocation.
---@class Engine.Events.Event_int
Engine.Events.Event_int = {}

---Adds a listener; one that is added twice is called twice. Without one there is nothing to add.
---@param listener (fun(obj: integer))?
function Engine.Events.Event_int:Add(listener) end

---Removes the last addition of this listener, if there is one.
---@param listener (fun(obj: integer))?
function Engine.Events.Event_int:Remove(listener) end

---Removes the listeners added at run time; persistent calls stay.
function Engine.Events.Event_int:RemoveAll() end

---Listeners in registration order. They may be added and removed during an invocation.
---@class Engine.Events.Event_string
Engine.Events.Event_string = {}

---Adds a listener; one that is added twice is called twice. Without one there is nothing to add.
---@param listener (fun(obj: string))?
function Engine.Events.Event_string:Add(listener) end

---Removes the last addition of this listener, if there is one.
---@param listener (fun(obj: string))?
function Engine.Events.Event_string:Remove(listener) end

---Removes the listeners added at run time; persistent calls stay.
function Engine.Events.Event_string:RemoveAll() end

---How a texture is filtered when it is sampled.
---@enum Engine.FilterMode
Engine.FilterMode = {
  Point = 0,
  Bilinear = 1,
  Trilinear = 2,
}

---How distance fog thickens: between a start and an end distance, or exponentially with a density.
---@enum Engine.FogMode
Engine.FogMode = {
  Linear = 1,
  Exponential = 2,
  ExponentialSquared = 3,
}

---A dynamic font: glyphs are rasterized into an atlas on first use. Characters that its file lacks come from the built-in fonts and those of the system.
---@class Engine.Font : Engine.EngineObject
---@field BuiltIn Engine.Font # The font of texts that name none. Static. Read-only.
Engine.Font = {}

---Rasterizes characters into the atlas ahead of their use.
---@param text string
---@param size integer
---@param style? Engine.FontStyle
function Engine.Font:RequestCharacters(text, size, style) end

---The weight and slant of a font.
---@enum Engine.FontStyle
Engine.FontStyle = {
  Normal = 0,
  Bold = 1,
  Italic = 2,
  BoldAndItalic = 3,
}

---A named node of the scene hierarchy that holds components.
---@class Engine.GameObject : Engine.EngineObject
---@field Transform Engine.Transform # Read-only.
---@field Layer integer # The layer index, from 0 to 31.
---@field Tag string
---@field ActiveSelf boolean # The object's own active flag; see `ActiveInHierarchy`. Read-only.
---@field ActiveInHierarchy boolean # True if this object and all its ancestors are active. Read-only.
---@field Scene Engine.SceneManagement.Scene? # The scene that a root object belongs to; null for prefabs. Read-only.
Engine.GameObject = {}

---Adds a component; its creation callback has run when this returns, if the object is active.
---@generic T
---@param type T
---@return T
function Engine.GameObject:AddComponent(type) end

---@generic T
---@param type T
---@return T?
function Engine.GameObject:GetComponent(type) end

---@param name? string
---@param ... table
---@return Engine.GameObject
function Engine.GameObject.New(name, ...) end

---@param active boolean
function Engine.GameObject:SetActive(active) end

---Makes a root object survive the loading of other scenes until the game starts again, with all below it and what leaves it without a new parent.
function Engine.GameObject:KeepAcrossScenes() end

---Finds an active object by name, or by a path "root/child/child", in all loaded scenes.
---@param path string
---@return Engine.GameObject?
function Engine.GameObject.Find(path) end

---@generic T
---@param type T
---@return T
function Engine.GameObject:GetOrAddComponent(type) end

---@param type table
---@return boolean
function Engine.GameObject:HasComponent(type) end

---@param layer integer
function Engine.GameObject:SetLayerRecursively(layer) end

---The object's components of a type, in component order.
---@param type table
---@return List<Engine.Component>
function Engine.GameObject:GetComponents(type) end

---The components of a type on this object and below it, depth first.
---@param type table
---@param includeInactive? boolean
---@return List<Engine.Component>
function Engine.GameObject:GetComponentsInChildren(type, includeInactive) end

---The first component of a type on this object or below it, depth first.
---@generic T
---@param type T
---@param includeInactive? boolean
---@return T?
function Engine.GameObject:GetComponentInChildren(type, includeInactive) end

---The first component of a type on this object or its nearest ancestor that has one.
---@generic T
---@param type T
---@param includeInactive? boolean
---@return T?
function Engine.GameObject:GetComponentInParent(type, includeInactive) end

---Colours and alpha values blended along a line from 0 to 1; opaque white when new.
---@class Engine.Gradient
Engine.Gradient = {}

---A new gradient between two others, with the keys of both.
---@param from Engine.Gradient
---@param to Engine.Gradient
---@param fraction number
---@return Engine.Gradient
function Engine.Gradient.Lerp(from, to, fraction) end

---@param time number
---@return Color
function Engine.Gradient:Evaluate(time) end

---The immediate-mode GUI (IMGUI): controls exist only while they are called, from a component's GUI callback or from `Pass`. The origin is the upper left of the screen, y grows downwards, and it is drawn over everything else.
---@class Engine.Gui
---@field Event any # The event of the current pass. Static. Read-only.
---@field Skin Engine.GuiSkin # The styles of controls that are given none. Static.
---@field Matrix Engine.Matrix4 # Translates and scales both drawing and hit tests, until the callback ends. Rotation is ignored. Static.
---@field Color Color # Tints everything that is drawn, until the callback ends. Static.
---@field KeyboardFocus integer # The id of the text field with the keyboard focus; 0 if there is none. Static.
---@field Pass Event # Raised for each GUI event after the components' callbacks, for scripts and other code that isn't a component. Static. Handlers: `fun()`.
Engine.Gui = {}

---@param rect Engine.Rect
---@param text string?
---@param style? Engine.GuiStyle?
function Engine.Gui.Label(rect, text, style) end

---@param rect Engine.Rect
---@param text? string?
---@param style? Engine.GuiStyle?
function Engine.Gui.Box(rect, text, style) end

---Stretches a texture over a rectangle; null draws nothing.
---@param rect Engine.Rect
---@param texture Engine.Texture?
function Engine.Gui.DrawTexture(rect, texture) end

---Fills a rectangle with a colour.
---@param rect Engine.Rect
---@param color Color
function Engine.Gui.Fill(rect, color) end

---True in the one pass in which the button is clicked.
---@param rect Engine.Rect
---@param text string
---@param style? Engine.GuiStyle?
---@return boolean
---@overload fun(rect: Engine.Rect, texture: Engine.Texture?): boolean
function Engine.Gui.Button(rect, text, style) end

---A check box, or with a button style a button that stays pressed. Returns the new value.
---@param rect Engine.Rect
---@param value boolean
---@param text string
---@param style? Engine.GuiStyle?
---@return boolean
function Engine.Gui.Toggle(rect, value, text, style) end

---A slider between two limits. Returns the new value.
---@param rect Engine.Rect
---@param value number
---@param min number
---@param max number
---@param style? Engine.GuiStyle?
---@param thumbStyle? Engine.GuiStyle?
---@return number
function Engine.Gui.HorizontalSlider(rect, value, min, max, style, thumbStyle) end

---An editable line of text. Returns the new text.
---@param rect Engine.Rect
---@param text string?
---@param style? Engine.GuiStyle?
---@return string
function Engine.Gui.TextField(rect, text, style) end

---Editable text with line breaks. Returns the new text.
---@param rect Engine.Rect
---@param text string?
---@param style? Engine.GuiStyle?
---@return string
function Engine.Gui.TextArea(rect, text, style) end

---How a control of the immediate GUI looks in one state.
---@class Engine.GuiLook
---@field Background Engine.Texture? # Stretched over the control; null for a plain rectangle in the background colour.
---@field BackgroundColor Color
---@field BorderColor Color
---@field TextColor Color
Engine.GuiLook = {}

---The default styles of the immediate GUI: a dark theme with a blue accent.
---@class Engine.GuiSkin
---@field Label Engine.GuiStyle
---@field Button Engine.GuiStyle
---@field Toggle Engine.GuiStyle
---@field TextField Engine.GuiStyle
---@field TextArea Engine.GuiStyle
---@field Box Engine.GuiStyle
---@field Group Engine.GuiStyle # The style of layout groups that are given none, which only keeps them apart.
---@field Window Engine.GuiStyle
---@field WindowTitle Engine.GuiStyle
---@field Slider Engine.GuiStyle
---@field SliderThumb Engine.GuiStyle
---@field ScrollThumb Engine.GuiStyle
Engine.GuiSkin = {}

---How a kind of control of the immediate GUI looks. Copy one to change it.
---@class Engine.GuiStyle
---@field Font Engine.Font? # Null selects the built-in font.
---@field FontSize integer
---@field FontStyle Engine.FontStyle
---@field Alignment Engine.UI.Alignment
---@field WordWrap boolean
---@field RichText boolean
---@field ImageOnly boolean # Hides the control's text.
---@field Padding Engine.UI.Padding # The space between the edges and the content.
---@field Margin Engine.UI.Padding # The space between laid-out neighbours.
---@field Border number # The width of the outline.
---@field CornerRadius number
---@field FixedWidth number # The width in a layout; 0 lets the content decide.
---@field FixedHeight number # The height in a layout; 0 lets the content decide.
---@field ContentOffset Vector2
---@field CheckBox Engine.GuiStyle? # The style of the box that a toggle draws in its left padding; null draws none.
---@field Normal Engine.GuiLook
---@field Hover Engine.GuiLook # The look under the pointer.
---@field Active Engine.GuiLook # The look while pressed.
---@field OnNormal Engine.GuiLook # The look of a checked toggle, a selected toolbar button or a focused text field.
---@field OnHover Engine.GuiLook
---@field OnActive Engine.GuiLook
Engine.GuiStyle = {}

---@return Engine.GuiStyle
---@overload fun(original: Engine.GuiStyle): Engine.GuiStyle
function Engine.GuiStyle.New() end

---The 128-bit hash that tells versions of a bundle apart; written as 32 lower-case hexadecimal digits.
---@class Engine.Hash128
---@field IsValid boolean # False for zero, which stands for "no such bundle". Read-only.
Engine.Hash128 = {}

---@return string
function Engine.Hash128:ToString() end

---The ground surface of a height field, whose corner lies at the object. It neither turns nor scales.
---@class Engine.HeightFieldCollider : Engine.Collider
---@field Field any
Engine.HeightFieldCollider = {}

---The state of keyboard, mouse and touches, which is constant during a frame.
---@class Engine.Input
---@field PointerPosition Vector2 # Where the mouse is, in screen pixels from the lower left. Static. Read-only.
---@field PointerDelta Vector2 # How far the mouse moved this frame. Static. Read-only.
---@field Wheel Vector2 # How far the wheel turned this frame, in notches: x right, y away from the user. Static. Read-only.
---@field TouchCount integer # Static. Read-only.
Engine.Input = {}

---@param index integer
---@return Engine.Touch
function Engine.Input.GetTouch(index) end

---Whether the key is down, also in the frame of a tap that was shorter than it; its release is seen in the next one.
---@param key Engine.Key
---@return boolean
function Engine.Input.IsDown(key) end

---Whether the key was pressed this frame; repeats don't count.
---@param key Engine.Key
---@return boolean
function Engine.Input.WentDown(key) end

---@param key Engine.Key
---@return boolean
function Engine.Input.WentUp(key) end

---@param button Engine.PointerButton
---@return boolean
function Engine.Input.IsButtonDown(button) end

---@param button Engine.PointerButton
---@return boolean
function Engine.Input.ButtonWentDown(button) end

---@param button Engine.PointerButton
---@return boolean
function Engine.Input.ButtonWentUp(button) end

---A key, named by what its place types on a US keyboard, also if the player has another one. The numbers are fixed, since data files hold them: the usage ids of the USB HID keyboard page.
---@enum Engine.Key
Engine.Key = {
  None = 0,
  A = 4,
  B = 5,
  C = 6,
  D = 7,
  E = 8,
  F = 9,
  G = 10,
  H = 11,
  I = 12,
  J = 13,
  K = 14,
  L = 15,
  M = 16,
  N = 17,
  O = 18,
  P = 19,
  Q = 20,
  R = 21,
  S = 22,
  T = 23,
  U = 24,
  V = 25,
  W = 26,
  X = 27,
  Y = 28,
  Z = 29,
  Number1 = 30,
  Number2 = 31,
  Number3 = 32,
  Number4 = 33,
  Number5 = 34,
  Number6 = 35,
  Number7 = 36,
  Number8 = 37,
  Number9 = 38,
  Number0 = 39,
  Return = 40,
  Escape = 41,
  Backspace = 42,
  Tab = 43,
  Space = 44,
  Minus = 45,
  Equals = 46,
  LeftBracket = 47,
  RightBracket = 48,
  Backslash = 49,
  Semicolon = 51,
  Quote = 52,
  Backquote = 53,
  Comma = 54,
  Period = 55,
  Slash = 56,
  CapsLock = 57,
  F1 = 58,
  F2 = 59,
  F3 = 60,
  F4 = 61,
  F5 = 62,
  F6 = 63,
  F7 = 64,
  F8 = 65,
  F9 = 66,
  F10 = 67,
  F11 = 68,
  F12 = 69,
  PrintScreen = 70,
  ScrollLock = 71,
  Pause = 72,
  Insert = 73,
  Home = 74,
  PageUp = 75,
  Delete = 76,
  End = 77,
  PageDown = 78,
  Right = 79,
  Left = 80,
  Down = 81,
  Up = 82,
  NumLock = 83,
  KeypadDivide = 84,
  KeypadMultiply = 85,
  KeypadMinus = 86,
  KeypadPlus = 87,
  KeypadEnter = 88,
  Keypad1 = 89,
  Keypad2 = 90,
  Keypad3 = 91,
  Keypad4 = 92,
  Keypad5 = 93,
  Keypad6 = 94,
  Keypad7 = 95,
  Keypad8 = 96,
  Keypad9 = 97,
  Keypad0 = 98,
  KeypadPeriod = 99,
  Menu = 118,
  LeftControl = 224,
  LeftShift = 225,
  LeftAlt = 226,
  LeftSystem = 227,
  RightControl = 228,
  RightShift = 229,
  RightAlt = 230,
  RightSystem = 231,
  ---The back button of phones. The desktop window never sends it; there, test for `Escape`.
  Back = 250,
}

---A key of a curve: a value at a time, with its in and out tangents.
---@class Engine.Keyframe
---@field Time number
---@field InTangent number
Engine.Keyframe = {}

---A key of a curve: a value at a time, with its in and out tangents.
---@param time number
---@param value number
---@param inTangent? number
---@param outTangent? number
---@return Engine.Keyframe
function Engine.Keyframe.New(time, value, inTangent, outTangent) end

---The names of the 32 layers that objects lie on. A layer's bit in a mask is 1 shifted left by its index.
---@class Engine.Layers
Engine.Layers = {}

---The index of a layer, or -1 if there is no layer of that name.
---@param name string?
---@return integer
function Engine.Layers.IndexOf(name) end

---The name of a layer, or an empty string if it has no name.
---@param layer integer
---@return string
function Engine.Layers.NameOf(layer) end

---A directional, point or spot light; directional and spot lights shine along their z axis.
---@class Engine.Light : Engine.Behaviour
---@field Type Engine.LightType
---@field Range number # How far a point or spot light reaches, in metres.
---@field SpotAngle number # The full angle of a spot light's cone, in degrees.
---@field Shadows Engine.LightShadows
---@field Color Color
---@field Intensity number
---@field ShadowStrength number # From 0, no shadow, to 1, dark.
Engine.Light = {}

---Whether and how a light casts shadows.
---@enum Engine.LightShadows
Engine.LightShadows = {
  None = 0,
  Hard = 1,
  Soft = 2,
}

---The shape in which a light shines.
---@enum Engine.LightType
Engine.LightType = {
  Spot = 0,
  Directional = 1,
  Point = 2,
}

---The severity of a log line. Scripts rely on the numeric values.
---@enum Engine.LogKind
Engine.LogKind = {
  Error = 0,
  Assert = 1,
  Warning = 2,
  Info = 3,
  Exception = 4,
}

---A shader together with its property values and keywords.
---@class Engine.Material : Engine.EngineObject
---@field Shader Engine.Shader
---@field RenderQueue integer # The render queue; −1 resets it to the shader's.
---@field MainTexture Engine.Texture?
Engine.Material = {}

---Copies another material: shader, values, keywords, queue.
---@param shader Engine.Shader?
---@return Engine.Material
---@overload fun(original: Engine.Material): Engine.Material
function Engine.Material.New(shader) end

---@param keyword string
function Engine.Material:EnableKeyword(keyword) end

---@param keyword string
function Engine.Material:DisableKeyword(keyword) end

---@param keyword string
---@return boolean
function Engine.Material:IsKeywordEnabled(keyword) end

---@param name string
---@return boolean
function Engine.Material:HasProperty(name) end

---@param name string
---@param value number
function Engine.Material:SetFloat(name, value) end

---@param name string
---@param value integer
function Engine.Material:SetInt(name, value) end

---@param name string
---@param value Vector4
function Engine.Material:SetVector(name, value) end

---@param name string
---@param value Color
function Engine.Material:SetColor(name, value) end

---@param name string
---@param value Engine.Texture?
function Engine.Material:SetTexture(name, value) end

---@param name string
---@return number
function Engine.Material:GetFloat(name) end

---@param name string
---@return integer
function Engine.Material:GetInt(name) end

---@param name string
---@return Vector4
function Engine.Material:GetVector(name) end

---@param name string
---@return Color
function Engine.Material:GetColor(name) end

---@param name string
---@return Engine.Texture?
function Engine.Material:GetTexture(name) end

---@param name string
---@param scale Vector2
function Engine.Material:SetTextureScale(name, scale) end

---@param name string
---@param offset Vector2
function Engine.Material:SetTextureOffset(name, offset) end

---Copies the values and keywords of another material, but not its shader and queue.
---@param other Engine.Material
function Engine.Material:CopyValuesFrom(other) end

---A 4×4 matrix for column vectors (clip = P · V · M · v), addressed [row, column] and stored column by column, as shaders take it.
---@class Engine.Matrix4
---@field Identity Engine.Matrix4 # Static. Read-only.
---@field Position Vector3 # Read-only.
Engine.Matrix4 = {}

---@param column integer
---@return Vector4
function Engine.Matrix4:Column(column) end

---@param row integer
---@return Vector4
function Engine.Matrix4:Row(row) end

---@param row integer
---@param value Vector4
function Engine.Matrix4:SetRow(row, value) end

---@param position Vector3
---@return Engine.Matrix4
function Engine.Matrix4.Translation(position) end

---@param rotation Quaternion
---@return Engine.Matrix4
function Engine.Matrix4.Rotation(rotation) end

---@param scale Vector3
---@return Engine.Matrix4
function Engine.Matrix4.Scaling(scale) end

---Builds a translation × rotation × scale matrix: it scales first, then rotates, then translates.
---@param position Vector3
---@param rotation Quaternion
---@param scale Vector3
---@return Engine.Matrix4
function Engine.Matrix4.FromTrs(position, rotation, scale) end

---@param fieldOfView number # The full vertical field of view in degrees.
---@param aspect number # Width divided by height.
---@param near number # Distance of the near plane.
---@param far number # Distance of the far plane.
---@return Engine.Matrix4
function Engine.Matrix4.Perspective(fieldOfView, aspect, near, far) end

---@param left number
---@param right number
---@param bottom number
---@param top number
---@param near number
---@param far number
---@return Engine.Matrix4
function Engine.Matrix4.Orthographic(left, right, bottom, top, near, far) end

---The inverse; all zero if the matrix is singular.
---@return Engine.Matrix4
function Engine.Matrix4:Inverse() end

---@return Engine.Matrix4
function Engine.Matrix4:Transpose() end

---Transforms a point by an affine matrix.
---@param p Vector3
---@return Vector3
function Engine.Matrix4:TransformPoint(p) end

---Transforms a point by any matrix, with the perspective divide.
---@param p Vector3
---@return Vector3
function Engine.Matrix4:Project(p) end

---Transforms a vector, ignoring the translation.
---@param v Vector3
---@return Vector3
function Engine.Matrix4:TransformVector(v) end

---The AABB of a box transformed by an affine matrix.
---@param box Engine.Bounds
---@return Engine.Bounds
function Engine.Matrix4:TransformBounds(box) end

---The product of two matrices; the second is applied first.
---@param other Engine.Matrix4
---@return Engine.Matrix4
function Engine.Matrix4:Multiply(other) end

---Vertices and the triangles between them. Arrays are copied when they are set and when they are read.
---@class Engine.Mesh : Engine.EngineObject
---@field VertexCount integer # Read-only.
---@field Bounds Engine.Bounds # The bounding box in object space. Set it directly or with `RecalculateBounds`.
---@field IsReadable boolean # Read-only.
---@field Vertices List<Vector3>
---@field Normals List<Vector3>
---@field Tangents List<Vector4> # w is the sign of the bitangent, 1 or −1.
---@field Uv List<Vector2>
---@field Uv2 List<Vector2>
---@field Triangles List<integer> # The indices of all sub-meshes in order; setting them leaves a single sub-mesh.
---@field SubMeshCount integer # Read-only.
Engine.Mesh = {}

---@return Engine.Mesh
function Engine.Mesh.New() end

---@param subMesh integer
---@return List<integer>
function Engine.Mesh:GetTriangles(subMesh) end

---Sets the indices of a sub-mesh; the index after the last sub-mesh adds one.
---@param triangles integer[]|List<integer>
---@param subMesh integer
function Engine.Mesh:SetTriangles(triangles, subMesh) end

---Empties the mesh but keeps its memory for new content.
function Engine.Mesh:Clear() end

function Engine.Mesh:RecalculateBounds() end

---Sets each vertex normal to the area-weighted average of its faces' normals.
function Engine.Mesh:RecalculateNormals() end

---Computes tangents from the first UV set.
function Engine.Mesh:RecalculateTangents() end

---Uploads the mesh now instead of at its first draw.
---@param keepReadable? boolean # False drops the copy in main memory: the mesh can't be changed or read any more.
function Engine.Mesh:Upload(keepReadable) end

---The triangles of a mesh, hit from their front only. Colliders with the same mesh use one BVH.
---Exists after `require("Engine.MeshCollider")`.
---@class Engine.MeshCollider : Engine.Collider
---@field Mesh Engine.Mesh? # Changes to the mesh take effect when it is assigned again.
Engine.MeshCollider = {}

---Holds the mesh drawn by the mesh renderer on the same object.
---@class Engine.MeshFilter : Engine.Component
---@field SharedMesh Engine.Mesh? # The mesh, which others may use too.
---@field Mesh Engine.Mesh # A mesh for this object alone, to be changed: on first access a copy of the shared one, or a new one if it had none. One that is assigned here is the object's own as it is. To measure a mesh, read `SharedMesh`: a copy costs memory, and is drawn in full detail at any distance.
Engine.MeshFilter = {}

---Draws the mesh of the `MeshFilter` on its object, each sub-mesh with the material of the same index.
---Exists after `require("Engine.MeshRenderer")`.
---@class Engine.MeshRenderer : Engine.Renderer
Engine.MeshRenderer = {}

Engine.Navigation = {}

---Baked navigation data: level convex polygons in world space. Polygons whose edges overlap are connected.
---@class Engine.Navigation.NavMeshData : Engine.DataAsset
Engine.Navigation.NavMeshData = {}

---An off-mesh link: a straight connection that paths may take between two points of the navigation mesh.
---@class Engine.Navigation.NavMeshLinkData
---@field StartPosition Vector3
---@field EndPosition Vector3
---@field Width number # Metres. Each end attaches to the nearest point of the mesh within half the width plus half a metre.
---@field Bidirectional boolean # Whether paths may also take it from the end to the start.
---@field Area integer # The index in `NavAreas` that a path's mask must include.
Engine.Navigation.NavMeshLinkData = {}

---@return Engine.Navigation.NavMeshLinkData
function Engine.Navigation.NavMeshLinkData.New() end

---A box that carves its footprint out of every navigation polygon whose height it spans. It follows its object's position, scale and yaw.
---@class Engine.Navigation.NavMeshObstacle : Engine.Behaviour
---@field Center Vector3
---@field Size Vector3
Engine.Navigation.NavMeshObstacle = {}

Engine.Networking = {}

---Receives the body of an `HttpRequest` in chunks while it arrives, instead of having it kept in memory. Its methods are called on the main thread, between frames.
---@class Engine.Networking.DownloadHandler
Engine.Networking.DownloadHandler = {}

---A request to a web server, or for a local file under "file://". It runs in the background; its properties change only between frames. A bad URL is a network error like any other, never an exception.
---@class Engine.Networking.HttpRequest : Engine.AsyncOperation
---@field Url string # Read-only.
---@field Method string # Read-only.
---@field Timeout integer # Seconds from sending to the last byte; 0 waits as long as the connection lives.
---@field ResponseCode integer # The status code; 0 until the response arrives. Read-only.
---@field BytesReceived integer # Bytes of the body that have arrived so far. Read-only.
---@field Progress number # Read-only.
---@field IsNetworkError boolean # There is no complete response: bad URL, no connection, truncated body, timeout or abort. Read-only.
---@field IsHttpError boolean # The server has answered with a status of 400 or above. Read-only.
---@field Data string # The whole body once the request is done, also that of an error status; empty if a handler took it. Read-only.
---@field Text string # The body as UTF-8 text. Read-only.
Engine.Networking.HttpRequest = {}

---@param url string # The URL.
---@param method? string # "GET", "POST" or any other.
---@param content? string? # The bytes to send along.
---@param handler? Engine.Networking.DownloadHandler? # Takes the body; without one it is kept in memory.
---@return Engine.Networking.HttpRequest
function Engine.Networking.HttpRequest.New(url, method, content, handler) end

---@param url string
---@return Engine.Networking.HttpRequest
function Engine.Networking.HttpRequest.Get(url) end

---Posts the whole text as one URL-encoded value.
---@param url string
---@param text string
---@return Engine.Networking.HttpRequest
function Engine.Networking.HttpRequest.PostForm(url, text) end

---@param url string
---@param content string
---@return Engine.Networking.HttpRequest
function Engine.Networking.HttpRequest.Put(url, content) end

---Headers go out in the order in which they were first set.
---@param name string
---@param value string
function Engine.Networking.HttpRequest:SetHeader(name, value) end

---A response header; null if it isn't there.
---@param name string
---@return string?
function Engine.Networking.HttpRequest:GetResponseHeader(name) end

---Starts the request and returns it, to be waited for.
---@return Engine.Networking.HttpRequest
function Engine.Networking.HttpRequest:Send() end

---Aborts the request, if it still runs, and frees the body.
function Engine.Networking.HttpRequest:Dispose() end

---Bytes of the response that have arrived so far.
---@return number
function Engine.Networking.HttpRequest:GetByteDownloads() end

---A number of particles that are emitted at once, in every cycle of their system.
---@class Engine.ParticleBurst
---@field Time number # Seconds from the start of the cycle.
---@field Count Engine.ParticleCurve
---@field MaxCount integer # Read-only.
Engine.ParticleBurst = {}

---@return Engine.ParticleBurst
function Engine.ParticleBurst.New() end

---An immutable colour setting of a particle system: one colour, a random blend of two, or a gradient over 0..1.
---@class Engine.ParticleColor
---@field Min Color # The first of two colours, or the start of the gradient. Read-only.
---@field Max Color # The second of two colours, or the end of the gradient. Read-only.
Engine.ParticleColor = {}

---@param color Color
---@return Engine.ParticleColor
---@overload fun(min: Color, max: Color): Engine.ParticleColor
function Engine.ParticleColor.New(color) end

---What a particle system does while no camera sees it.
---@enum Engine.ParticleCullingMode
Engine.ParticleCullingMode = {
  ---A looping system pauses once it has reached its steady state; any other keeps running.
  Automatic = 0,
  Pause = 1,
  AlwaysSimulate = 2,
}

---An immutable numeric setting of a particle system: a constant or a curve over 0..1, or a random value between two of them.
---@class Engine.ParticleCurve
---@field Mode Engine.ParticleCurveMode # Read-only.
---@field ConstantMin number # The lower constant; for curves, their smallest value. Read-only.
---@field ConstantMax number # The upper constant; for curves, their largest value. Read-only.
Engine.ParticleCurve = {}

---@param constant number
---@return Engine.ParticleCurve
---@overload fun(min: number, max: number): Engine.ParticleCurve
function Engine.ParticleCurve.New(constant) end

---@param time number # The position on the curves, from 0 to 1.
---@param weight? number # Blends from the lower value (0) to the upper one (1).
---@return number
function Engine.ParticleCurve:Evaluate(time, weight) end

---The form that a `ParticleCurve` was given in.
---@enum Engine.ParticleCurveMode
Engine.ParticleCurveMode = {
  Constant = 0,
  Curve = 1,
  TwoCurves = 2,
  TwoConstants = 3,
}

---When a particle system emits, and how many particles.
---@class Engine.ParticleEmission
---@field Enabled boolean
---@field Rate Engine.ParticleCurve # Particles a second; a curve runs over the system's duration.
---@field Bursts List<Engine.ParticleBurst> # Null entries, which malformed data or a script may supply, are dropped.
Engine.ParticleEmission = {}

---How the quads of particles are oriented.
---@enum Engine.ParticleRenderMode
Engine.ParticleRenderMode = {
  ---Parallel to the screen.
  Billboard = 0,
  ---Facing the camera, with the top of the texture along the velocity.
  Stretch = 1,
  ---Flat on the ground plane.
  Horizontal = 2,
}

---The coordinate space in which particles move.
---@enum Engine.ParticleSpace
Engine.ParticleSpace = {
  ---Particles follow their emitter.
  Local = 0,
  ---Particles stay behind when their emitter moves.
  World = 1,
}

---Emits and simulates particles on the CPU; the `ParticleSystemRenderer` beside it draws them.
---@class Engine.ParticleSystem : Engine.Behaviour
---@field IsPlaying boolean # True while the system isn't paused and is emitting or has live particles. Read-only.
---@field IsPaused boolean # Read-only.
---@field IsEmitting boolean # True from `Play` until `Stop` or the end of the last cycle. Read-only.
---@field IsAlive boolean # True while the system is emitting or has live particles, paused or not. Read-only.
---@field ParticleCount integer # Read-only.
---@field Duration number # The length of one emission cycle in seconds.
---@field Loop boolean
---@field PlayOnEnable boolean
---@field SimulationSpeed number # Multiplies the frame time; 0 freezes the particles without pausing the system.
---@field SimulationSpace Engine.ParticleSpace
---@field CullingMode Engine.ParticleCullingMode
---@field MaxParticles integer
---@field RandomSeed integer # Every run with the same seed is the same; 0 picks a new seed for each run.
---@field StartDelay Engine.ParticleCurve # Seconds from `Play` to the first cycle.
---@field StartLifetime Engine.ParticleCurve
---@field StartSpeed Engine.ParticleCurve
---@field StartSize Engine.ParticleCurve
---@field StartRotation Engine.ParticleCurve # Degrees, clockwise as seen.
---@field StartAngularVelocity Engine.ParticleCurve # Degrees a second, clockwise as seen.
---@field StartColor Engine.ParticleColor
---@field Gravity number # Downward acceleration in the world, in metres a second squared; negative values lift.
---@field Drag number # The rate at which particles lose their velocity, per second.
---@field Emission Engine.ParticleEmission # Read-only.
---@field Shape Engine.EmitterShape # Read-only.
---@field SizeOverLifetime Engine.ParticleCurve? # Multiplies the start size; null keeps it.
---@field ColorOverLifetime Engine.ParticleColor? # Multiplies the start colour; null keeps it.
---@field VelocityOverLifetime Engine.ParticleVelocity # Read-only.
---@field Sheet Engine.TextureSheet # Read-only.
Engine.ParticleSystem = {}

---Resumes a paused system, or starts emitting from the beginning; live particles stay.
---@param withChildren? boolean
function Engine.ParticleSystem:Play(withChildren) end

---Freezes the particles and the emission until `Play`.
---@param withChildren? boolean
function Engine.ParticleSystem:Pause(withChildren) end

---Stops emitting; live particles finish their lives.
---@param withChildren? boolean
function Engine.ParticleSystem:Stop(withChildren) end

---Removes all live particles.
---@param withChildren? boolean
function Engine.ParticleSystem:Clear(withChildren) end

---Advances the system by a time of the caller's choice and leaves it paused.
---@param seconds number # Multiplied by `SimulationSpeed`; the time scale doesn't apply.
---@param withChildren? boolean # Also advances the systems on the active descendants.
---@param restart? boolean # Removes the particles and starts from the beginning first.
function Engine.ParticleSystem:Simulate(seconds, withChildren, restart) end

---Emits particles at once, whether or not the system is emitting.
---@param count integer
function Engine.ParticleSystem:Emit(count) end

---Draws the particles of the `ParticleSystem` beside it as quads, with any material.
---@class Engine.ParticleSystemRenderer : Engine.Renderer
---@field RenderMode Engine.ParticleRenderMode
---@field LengthScale number # The length of a stretched particle as a multiple of its size.
---@field VelocityScale number # The length that a stretched particle gains for each unit of speed.
Engine.ParticleSystemRenderer = {}

---A velocity that is added to each particle's own as a function of its age, in the simulation space.
---@class Engine.ParticleVelocity
---@field X Engine.ParticleCurve?
---@field Y Engine.ParticleCurve?
---@field Z Engine.ParticleCurve?
---@field Enabled boolean # True if any axis has a curve. Read-only.
Engine.ParticleVelocity = {}

---Casts rays at the colliders of the world. Moves made earlier in the same frame count; disabled colliders don't.
---@class Engine.Physics
---@field Gravity Vector3 # Metres per second, each second. Static. Read-only.
Engine.Physics = {}

---Finds the nearest collider that the ray hits from outside.
---@param origin Vector3 # Where the ray starts.
---@param direction Vector3 # Any length but 0.
---@param hit Engine.RayHit # The hit; all zero on a miss.
---@param maxDistance? number # Metres.
---@param layerMask? integer # A bit for each layer that counts.
---@return boolean
---@return Engine.RayHit hit # The hit; all zero on a miss.
function Engine.Physics.Raycast(origin, direction, hit, maxDistance, layerMask) end

---How far a ray gets: to its first hit, or the whole distance. Unlike a hit, a number reaches scripts without allocating.
---@param origin Vector3
---@param direction Vector3
---@param maxDistance number
---@param layerMask? integer
---@return number
function Engine.Physics.FreeDistance(origin, direction, maxDistance, layerMask) end

---The kind of device that the program presents itself as.
---@enum Engine.Platform
Engine.Platform = {
  Android = 0,
  Ios = 1,
  Windows = 2,
  Other = 3,
}

Engine.Playables = {}

---Whether a `TimelineDirector` is running.
---@enum Engine.Playables.DirectorState
Engine.Playables.DirectorState = {
  Stopped = 0,
  Playing = 1,
  Paused = 2,
}

---Plays a timeline on the scene objects that its tracks are bound to.
---@class Engine.Playables.TimelineDirector : Engine.Behaviour
---@field PlayOnEnable boolean
---@field WrapMode Engine.WrapMode # At the end the director stops, unless this is `Loop` or `ClampForever`.
---@field Speed number # 0 holds the current frame and still counts as playing. It returns to 1 when a graph is discarded.
---@field State Engine.Playables.DirectorState # Read-only.
---@field Duration number # Read-only.
---@field Time number # Seconds from the start of the timeline.
---@field Stopped Event # Raised when playback ends, by `Stop` or at the end of the timeline. Handlers: `fun(obj: Engine.Playables.TimelineDirector)`.
Engine.Playables.TimelineDirector = {}

---Plays from the current time, which is 0 after a stop.
function Engine.Playables.TimelineDirector:Play() end

---Holds the current frame until `Play` is called.
function Engine.Playables.TimelineDirector:Pause() end

function Engine.Playables.TimelineDirector:Stop() end

---Reads the tracks and their mute flags again. The time and the state stay.
function Engine.Playables.TimelineDirector:RebuildGraph() end

---Applies the current time to the bound objects at once.
function Engine.Playables.TimelineDirector:Evaluate() end

---The buttons of the mouse.
---@enum Engine.PointerButton
Engine.PointerButton = {
  Left = 0,
  Right = 1,
  Middle = 2,
}

---A 2D collider in the shape of a simple polygon, which may be concave.
---@class Engine.PolygonCollider2D : Engine.Collider2D
---@field Points List<Vector2> # The vertices in local space, in either winding order.
Engine.PolygonCollider2D = {}

---A persistent key-value store for small settings. A change reaches the disk within a second, or once a full disk has room again; the file is replaced atomically, so it is never half written. Clients that share it keep what the others have saved.
---@class Engine.Preferences
Engine.Preferences = {}

---@param key string
---@param defaultValue? number
---@return number
function Engine.Preferences.GetInt(key, defaultValue) end

---@param key string
---@param defaultValue? number
---@return number
function Engine.Preferences.GetFloat(key, defaultValue) end

---A script's string as it was set, also if it isn't UTF-8.
---@param key string
---@param defaultValue? string?
---@return string
function Engine.Preferences.GetString(key, defaultValue) end

---Cuts off a fraction. All whole numbers that a script's number can hold are kept.
---@param key string
---@param value number
function Engine.Preferences.SetInt(key, value) end

---@param key string
---@param value number
function Engine.Preferences.SetFloat(key, value) end

---@param key string
---@param value string?
function Engine.Preferences.SetString(key, value) end

---@param key string
function Engine.Preferences.DeleteKey(key) end

function Engine.Preferences.DeleteAll() end

---Writes what has changed now instead of a little later.
function Engine.Preferences.Save() end

Engine.Profiling = {}

---A snapshot of the process's memory use, in bytes.
---@class Engine.Profiling.MemoryCounters
---@field Allocated integer # The working set.
---@field Reserved integer # The committed memory.
---@field HeapUsed integer # What managed objects occupy.
---@field HeapSize integer # What the garbage collector has committed.
---@field TextureCount integer # How many textures exist on the GPU now, render targets included. Static. Read-only.
---@field TotalAllocated number # The bytes of all managed objects that any thread has made since the program started, collected or not. Static. Read-only.
Engine.Profiling.MemoryCounters = {}

---Asks the operating system, which allocates a little.
---@return Engine.Profiling.MemoryCounters
function Engine.Profiling.MemoryCounters.Read() end

---Measures the CPU time of a named section of a frame.
---@class Engine.Profiling.ProfilingSampler
---@field Name string # Read-only.
---@field Milliseconds number # Duration of the last measurement. Read-only.
Engine.Profiling.ProfilingSampler = {}

---Measures the CPU time of a named section of a frame.
---@param name string
---@return Engine.Profiling.ProfilingSampler
function Engine.Profiling.ProfilingSampler.New(name) end

function Engine.Profiling.ProfilingSampler:Begin() end

function Engine.Profiling.ProfilingSampler:End() end

---Projects a material along its forward axis onto the opaque renderers in its frustum: decals, blob shadows, caustics.
---@class Engine.Projector : Engine.Behaviour
---@field Orthographic boolean
---@field OrthographicSize number # Half the height of an orthographic projector's box, in metres.
---@field FieldOfView number # The vertical field of view, in degrees.
---@field AspectRatio number
---@field Near number
---@field Far number
---@field Material Engine.Material? # Its first pass is drawn over the receivers, with `WorldToTexture` as "_ProjectionMatrix".
---@field IgnoreLayers integer # A bit for each layer that doesn't receive the projection.
Engine.Projector = {}

---Property values that override the material's for one draw or renderer.
---@class Engine.PropertyBlock
Engine.PropertyBlock = {}

---@return Engine.PropertyBlock
function Engine.PropertyBlock.New() end

function Engine.PropertyBlock:Clear() end

---@param name string
---@param value integer
function Engine.PropertyBlock:SetInt(name, value) end

---@param name string
---@param value number
function Engine.PropertyBlock:SetFloat(name, value) end

---@param name string
---@param value Vector4
function Engine.PropertyBlock:SetVector(name, value) end

---@param name string
---@param value Color
function Engine.PropertyBlock:SetColor(name, value) end

---@param name string
---@param value Engine.Texture?
function Engine.PropertyBlock:SetTexture(name, value) end

---The engine settings that a quality level writes. The desktop renderer has no use for some of them and only stores those.
---@class Engine.QualitySettings
---@field RenderPipeline Engine.DataAsset? # The same as `PipelineAsset`. Static.
---@field AnisotropicFiltering Engine.AnisotropicFiltering # Overrides the `Anisotropy` of all textures, including those already loaded. Static.
---@field VSyncCount integer # Vertical syncs to wait for in each frame, from 0 to 4. Static.
---@field Shadows boolean # Whether the active pipeline draws real-time shadows; blob shadows stand in where it doesn't. Static. Read-only.
---@field SkinWeights Engine.SkinWeights # Only stored: skinning always blends four bones. Static.
Engine.QualitySettings = {}

---The engine's random number generator. After the same seed it gives the same numbers, but scripts may ask for them in another order: `pairs` has string keys in one that differs from process to process.
---@class Engine.RandomNumbers
---@field Value number # From 0 to 1, both included. Static. Read-only.
Engine.RandomNumbers = {}

---@param seed integer
function Engine.RandomNumbers.Seed(seed) end

---A ray: an origin and a unit direction.
---@class Engine.Ray
---@field Origin Vector3
---@field Direction Vector3
Engine.Ray = {}

---A ray: an origin and a unit direction.
---@param Origin Vector3
---@param Direction Vector3
---@return Engine.Ray
function Engine.Ray.New(Origin, Direction) end

---@param distance number
---@return Vector3
function Engine.Ray:At(distance) end

---Where a ray has hit a collider; all zero and null after a miss.
---@class Engine.RayHit
---@field Point Vector3
---@field Normal Vector3 # At right angles to the surface, of length 1.
---@field Distance number # From the origin of the ray.
---@field Collider Engine.Collider?
Engine.RayHit = {}

---A rectangle given by its lower left corner and size.
---@class Engine.Rect
---@field X number
---@field Y number
---@field Width number
---@field Height number
---@field Min Vector2 # Read-only.
---@field Max Vector2 # Read-only.
---@field Center Vector2 # Read-only.
---@field Size Vector2 # Read-only.
Engine.Rect = {}

---A rectangle given by its lower left corner and size.
---@param x number
---@param y number
---@param width number
---@param height number
---@return Engine.Rect
function Engine.Rect.New(x, y, width, height) end

---@param p Vector2
---@return boolean
function Engine.Rect:Contains(p) end

---@param other Engine.Rect
---@return boolean
function Engine.Rect:Overlaps(other) end

---A transform with a rectangle, positioned between anchors in its parent's rectangle. Size and position are resolved lazily on read, so they are never stale.
---@class Engine.RectTransform : Engine.Transform
---@field AnchorMin Vector2 # The lower left anchor, as fractions of the parent's rectangle.
---@field AnchorMax Vector2
---@field Pivot Vector2 # The origin for position, rotation and scale, as fractions of the rectangle's size.
---@field AnchoredPosition Vector2 # The offset from the anchors' reference point to the pivot.
---@field SizeDelta Vector2 # How much larger the rectangle is than the one between its anchors.
---@field OffsetMin Vector2 # The offset from the lower left anchor to the lower left corner.
---@field OffsetMax Vector2 # The offset from the upper right anchor to the upper right corner.
---@field Rect Engine.Rect # The rectangle in local units; its origin is the pivot. Read-only.
Engine.RectTransform = {}

---Sets the size along one axis (0 x, 1 y) and leaves the anchors as they are.
---@param axis integer
---@param length number
function Engine.RectTransform:SetSize(axis, length) end

---Lets the rectangle fill its parent's.
function Engine.RectTransform:StretchOverParent() end

---@param screenPoint Vector2
---@param camera Engine.Camera?
---@return boolean
function Engine.RectTransform:ContainsScreenPoint(screenPoint, camera) end

---@return Vector3
function Engine.RectTransform:GetWorldCenter() end

---@return number
function Engine.RectTransform:GetWorldCenterX() end

---@return number
function Engine.RectTransform:GetWorldCenterY() end

---@return number
function Engine.RectTransform:GetWorldCenterZ() end

---@param to Vector2
---@param seconds number
---@return Tween.Tween
function Engine.RectTransform:TweenSizeDelta(to, seconds) end

---@param to Vector2
---@param seconds number
---@return Tween.Tween
function Engine.RectTransform:TweenAnchoredPosition(to, seconds) end

---@param to number
---@param seconds number
---@return Tween.Tween
function Engine.RectTransform:TweenAnchoredX(to, seconds) end

---Resets local scale and rotation; the position stays.
function Engine.RectTransform:Reset() end

---A texture that can be rendered to, with an optional depth buffer.
---Exists after `require("Engine.RenderTexture")`.
---@class Engine.RenderTexture : Engine.Texture
---@field Format Engine.RenderTextureFormat # Read-only.
---@field DepthBits integer # The depth precision that was allocated: 0, 16, 24 or 32. Read-only.
---@field IsCreated boolean # Read-only.
Engine.RenderTexture = {}

---Takes a texture of this size from the pool.
---@param width integer
---@param height integer
---@param depthBits? integer
---@param format? Engine.RenderTextureFormat
---@return Engine.RenderTexture
function Engine.RenderTexture.GetTemporary(width, height, depthBits, format) end

---Returns a texture to the pool; it stays readable until it is handed out again.
---@param texture Engine.RenderTexture?
function Engine.RenderTexture.ReleaseTemporary(texture) end

---Frees the GPU memory. The texture stays usable: it samples as the default texture until it is rendered to again.
function Engine.RenderTexture:Release() end

---The pixel formats of render textures; the numbers are fixed, since settings store them.
---@enum Engine.RenderTextureFormat
Engine.RenderTextureFormat = {
  ---8-bit RGBA, sRGB-encoded unless asked for linear.
  ARGB32 = 0,
  ---Depth only, sampled as a value from 0 to 1.
  Depth = 1,
  ARGBHalf = 2,
  ---Depth only, sampled with a hardware comparison.
  Shadowmap = 3,
  RGB565 = 4,
  ---The default LDR format: the same as `ARGB32`.
  Default = 7,
  ---The default HDR format: the same as `ARGBHalf`.
  DefaultHDR = 9,
  RFloat = 14,
  RHalf = 15,
  R8 = 16,
  ARGBFloat = 11,
  RGFloat = 12,
  RGHalf = 13,
  RGB111110Float = 22,
  R16 = 28,
}

---The base of everything that cameras draw: bounds, materials and what sorts and filters it.
---@class Engine.Renderer : Engine.Component
---@field Enabled boolean
---@field Bounds Engine.Bounds # The world-space bounding box. Read-only.
---@field SortingLayer integer # Draws with a lower layer come first, whatever their orders are.
---@field SortingOrder integer # Among transparent draws, lower orders come first.
---@field RenderingLayerMask integer # The rendering layers that passes filter renderers by.
---@field ShadowCasting Engine.Rendering.ShadowCasting
---@field ReceiveShadows boolean
---@field LightmapIndex integer # The index into the `LightmapTable`; −1 if it isn't lightmapped.
---@field LightmapScaleOffset Vector4
---@field IsVisible boolean # True if any camera drew it in the last frame. Read-only.
---@field SharedMaterials List<Engine.Material> # The shared materials, one for each sub-mesh. While the renderer shows a look, scripts get its own `Materials`.
---@field SharedMaterial Engine.Material? # The first of the shared materials.
---@field Materials List<Engine.Material> # Instances of the shared materials for this renderer alone, created on first access. Assigned ones count as shared.
---@field Material Engine.Material? # The first of `Materials`.
Engine.Renderer = {}

---Overrides material properties for this renderer. The block's values are copied.
---@param values Engine.PropertyBlock?
function Engine.Renderer:SetPropertyBlock(values) end

---@param values Engine.PropertyBlock
function Engine.Renderer:GetPropertyBlock(values) end

Engine.Rendering = {}

---The source of ambient light.
---@enum Engine.Rendering.AmbientMode
Engine.Rendering.AmbientMode = {
  Skybox = 0,
  Trilight = 1,
  Flat = 3,
  Custom = 4,
}

---The features and limits of the GPU as this engine uses it. Valid once the display is open.
---@class Engine.Rendering.GraphicsCapabilities
---@field IsSoftwareRenderer boolean # Whether the CPU does the drawing, so that a game should start at a modest quality level. Static. Read-only.
---@field ComputeShaders boolean # Static. Read-only.
---@field AsyncReadback boolean # Whether buffers can be read back without stalling, see `AsyncReadback`. Static. Read-only.
---@field Instancing boolean # Static. Read-only.
---@field MaxTextureSize integer # Static. Read-only.
Engine.Rendering.GraphicsCapabilities = {}

---How a renderer takes part in shadow maps.
---@enum Engine.Rendering.ShadowCasting
Engine.Rendering.ShadowCasting = {
  Off = 0,
  On = 1,
  TwoSided = 2,
  ShadowsOnly = 3,
}

---Quaternion helpers. Angles are in degrees; Euler angles rotate about z, then x, then y.
---@class Engine.Rotations
Engine.Rotations = {}

---The rotation whose forward axis is `forward`; identity for a zero vector.
---@param forward Vector3
---@return Quaternion
---@overload fun(forward: Vector3, up: Vector3): Quaternion
function Engine.Rotations.Look(forward) end

---The shortest-arc rotation from one direction to another; identity if either is zero.
---@param from Vector3
---@param to Vector3
---@return Quaternion
function Engine.Rotations.FromTo(from, to) end

---A running coroutine; another one can wait for it by yielding it.
---@class Engine.Routine
---@field IsDone boolean # True once the routine has ended, was stopped or has failed. Read-only.
Engine.Routine = {}

---Ends the routine now; its finally blocks run.
function Engine.Routine:Stop() end

---The scene's sky, sun, ambient light, reflection and fog. Every change reaches the draws that follow it, even within a camera.
---@class Engine.SceneEnvironment
---@field Sun Engine.Light? # The main light; the strongest directional light unless it is set. Static.
---@field Sky Engine.Material? # Static.
---@field AmbientMode Engine.Rendering.AmbientMode # Static.
---@field AmbientIntensity number # Static.
---@field AmbientLight Color # The colour of flat ambient light; it follows `AmbientSky` until it is set. Static.
---@field AmbientLightOverride Color? # The value that `AmbientLight` was set to; null while it follows the sky colour. Static.
---@field AmbientSky Color # Static.
---@field AmbientEquator Color # Static.
---@field AmbientGround Color # Static.
---@field CustomAmbient any # The light of `Custom`. Static.
---@field ReflectionMode integer # Static.
---@field Reflection Engine.Texture? # The `Cubemap` of `Custom`. Without one, surfaces reflect the ambient light. Static.
---@field ReflectionIntensity number # Static.
---@field SubtractiveShadowColor Color # The darkest that realtime shadows make a lightmap in subtractive mode. Static.
---@field AmbientProbe any # The ambient light as spherical harmonics. Static. Read-only.
---@field Fog boolean # Static.
---@field FogMode Engine.FogMode # Static.
---@field FogColor Color # Static.
---@field FogStart number # The distance at which linear fog begins, in metres. Static.
---@field FogEnd number # The distance at which linear fog becomes opaque, in metres. Static.
---@field FogDensity number # The density of exponential fog, per metre. Static.
Engine.SceneEnvironment = {}

---The interpolated light probe at a position; the ambient probe outside every `LightProbeGrid`.
---@param position Vector3
---@return any
function Engine.SceneEnvironment.ProbeAt(position) end

---Whether the light probe at a position varies only with height, for which GRADIENT_AMBIENT is a cheaper variant.
---@param position Vector3
---@return boolean
function Engine.SceneEnvironment.IsGradientAt(position) end

---Restores the defaults, as for another map. What is still there keeps its overrides, and a sun stays.
function Engine.SceneEnvironment.Reset() end

Engine.SceneManagement = {}

---A loaded scene: a list of root objects that go together.
---@class Engine.SceneManagement.Scene
---@field Name string # Read-only.
---@field IsValid boolean # False once the scene was unloaded. Read-only.
---@field IsLoaded boolean # True when all objects of the scene exist. Read-only.
---@field RootCount integer # Read-only.
---@field Roots List<Engine.GameObject> # The root objects in order, as a copy. Read-only.
Engine.SceneManagement.Scene = {}

---A scene load that can be waited for.
---@class Engine.SceneManagement.SceneLoad : Engine.AsyncOperation
---@field Scene Engine.SceneManagement.Scene? # The scene, which has no objects before the load is done; null if it failed. Read-only.
Engine.SceneManagement.SceneLoad = {}

---Whether a loaded scene replaces the others or joins them.
---@enum Engine.SceneManagement.SceneLoadMode
Engine.SceneManagement.SceneLoadMode = {
  ---Replaces all that isn't kept across scenes.
  Single = 0,
  ---Adds to what is there.
  Additive = 1,
}

---The scene manager: loads scenes and tracks the loaded ones.
---@class Engine.SceneManagement.Scenes
---@field Active Engine.SceneManagement.Scene # The scene that receives new root objects. Static. Read-only.
---@field ActiveChanged Event # Raised after the active scene has become another one: the old and the new. Static. Handlers: `fun(arg1: Engine.SceneManagement.Scene, arg2: Engine.SceneManagement.Scene)`.
Engine.SceneManagement.Scenes = {}

---The loaded scene with this name, or null.
---@param name string
---@return Engine.SceneManagement.Scene?
function Engine.SceneManagement.Scenes.Find(name) end

---Loads a scene by its name without folder and extension; AssetManager.LoadLevel tells those of the same name apart by their folder. An additive one is complete when this returns; one that replaces the others takes their place at the end of the frame, but is found by name at once.
---@param index integer
---@param mode? Engine.SceneManagement.SceneLoadMode
---@return Engine.SceneManagement.SceneLoad
---@overload fun(name: string, mode?: Engine.SceneManagement.SceneLoadMode): Engine.SceneManagement.SceneLoad
function Engine.SceneManagement.Scenes.Load(index, mode) end

---Like `Load`, but dependencies are first loaded on worker threads, and an additive scene also waits for the end of the frame.
---@param name string
---@param mode? Engine.SceneManagement.SceneLoadMode
---@return Engine.SceneManagement.SceneLoad
function Engine.SceneManagement.Scenes.LoadAsync(name, mode) end

---Destroys an additive scene's objects at the end of the frame.
---@param scene Engine.SceneManagement.Scene
function Engine.SceneManagement.Scenes.Unload(scene) end

---The screen resolution, and requests to change it.
---@class Engine.Screen
---@field Width integer # Pixels. Static. Read-only.
---@field Height integer # Pixels. Static. Read-only.
---@field IsFullScreen boolean # Static. Read-only.
Engine.Screen = {}

---Requests a resolution, which takes effect in the next frame.
---@param width integer
---@param height integer
---@param fullScreen boolean
function Engine.Screen.SetResolution(width, height, fullScreen) end

---A shader file with its properties and passes.
---@class Engine.Shader : Engine.EngineObject
---@field IsCompiling boolean # Whether the game's listed variants for the current quality are still being compiled in the background, for which a loading screen may wait. Static. Read-only.
---@field IsSupported boolean # True if its passes can be drawn. Read-only.
Engine.Shader = {}

---The shader with exactly this name, or null.
---@param name string
---@return Engine.Shader?
function Engine.Shader.Find(name) end

---@param name string
---@param value number
function Engine.Shader.SetGlobalFloat(name, value) end

---@param name string
---@param value Vector4
function Engine.Shader.SetGlobalVector(name, value) end

---@param name string
---@param value Color
function Engine.Shader.SetGlobalColor(name, value) end

---@param name string
---@param value Engine.Texture?
function Engine.Shader.SetGlobalTexture(name, value) end

---@param keyword string
function Engine.Shader.EnableKeyword(keyword) end

---@param keyword string
function Engine.Shader.DisableKeyword(keyword) end

---@param keyword string
---@return boolean
function Engine.Shader.IsKeywordEnabled(keyword) end

---Lists the shader variants of a game, so that they can be warmed up before they would cause a hitch.
---@class Engine.ShaderVariantCollection : Engine.DataAsset
Engine.ShaderVariantCollection = {}

---Which tiles of a texture sheet a particle plays.
---@enum Engine.SheetAnimation
Engine.SheetAnimation = {
  WholeSheet = 0,
  SingleRow = 1,
}

---How many bones may influence a vertex.
---Exists after `require("Engine.SkinWeights")`.
---@enum Engine.SkinWeights
Engine.SkinWeights = {
  OneBone = 1,
  TwoBones = 2,
  FourBones = 4,
  Unlimited = 255,
}

---Draws a mesh whose vertices follow bones. A mesh without bone weights or bind poses is drawn as it is.
---@class Engine.SkinnedMeshRenderer : Engine.Renderer
---@field SharedMesh Engine.Mesh?
---@field Bones List<Engine.Transform?> # One bone for each bind pose, from any hierarchy. The array is copied both ways. It may be longer than the bind poses, and null entries act as the root bone.
---@field RootBone Engine.Transform? # The bone that the bounds follow; null stands for the renderer's own transform.
---@field LocalBounds Engine.Bounds # Fixed bounds in the space of the root bone. While their size is zero, the bounds are computed from the pose.
Engine.SkinnedMeshRenderer = {}

---Skins the current pose on the CPU into a mesh. Drawn at this renderer's world position and rotation with scale 1, that looks the same as the renderer.
---@param target Engine.Mesh
function Engine.SkinnedMeshRenderer:BakeMesh(target) end

---A sphere. It stays round whatever the scale; its longest side counts.
---Exists after `require("Engine.SphereCollider")`.
---@class Engine.SphereCollider : Engine.Collider
---@field Center Vector3
---@field Radius number
Engine.SphereCollider = {}

---A region of a texture that UI images show, with optional nine-slice borders.
---@class Engine.Sprite : Engine.EngineObject
---@field Texture Engine.Texture2D # Read-only.
---@field Rect Engine.Rect # Read-only.
---@field Border Vector4 # Left, bottom, right, top. Read-only.
---@field Pivot Vector2 # Read-only.
---@field PixelsPerUnit number # Read-only.
Engine.Sprite = {}

---@param texture Engine.Texture2D # The texture that contains the sprite.
---@param rect Engine.Rect # The region of the texture, in texels from the bottom left.
---@param border? Vector4 # The nine-slice borders at the left, bottom, right and top, in texels.
---@param pivot? Vector2? # The pivot as a fraction of the size; the centre by default.
---@param pixelsPerUnit? number # How many texels make one unit of length.
---@return Engine.Sprite
function Engine.Sprite.New(texture, rect, border, pivot, pixelsPerUnit) end

---The languages that a system can be set to; the numbers are fixed.
---@enum Engine.SystemLanguage
Engine.SystemLanguage = {
  Afrikaans = 0,
  Arabic = 1,
  Basque = 2,
  Belarusian = 3,
  Bulgarian = 4,
  Catalan = 5,
  Chinese = 6,
  Czech = 7,
  Danish = 8,
  Dutch = 9,
  English = 10,
  Estonian = 11,
  Faroese = 12,
  Finnish = 13,
  French = 14,
  German = 15,
  Greek = 16,
  Hebrew = 17,
  Hungarian = 18,
  Icelandic = 19,
  Indonesian = 20,
  Italian = 21,
  Japanese = 22,
  Korean = 23,
  Latvian = 24,
  Lithuanian = 25,
  Norwegian = 26,
  Polish = 27,
  Portuguese = 28,
  Romanian = 29,
  Russian = 30,
  SerboCroatian = 31,
  Slovak = 32,
  Slovenian = 33,
  Spanish = 34,
  Swedish = 35,
  Thai = 36,
  Turkish = 37,
  Ukrainian = 38,
  Vietnamese = 39,
  ChineseSimplified = 40,
  ChineseTraditional = 41,
  Unknown = 42,
}

---A file of any content, as bytes and as text.
---@class Engine.TextAsset : Engine.EngineObject
---@field Bytes string # Read-only.
---@field Text string # The bytes read as UTF-8, without a byte order mark. Read-only.
Engine.TextAsset = {}

---The base class of all textures. Texel (0, 0) is at the bottom left.
---@class Engine.Texture : Engine.EngineObject
---@field Width integer # Read-only.
---@field Height integer # Read-only.
---@field MipCount integer # Read-only.
---@field FilterMode Engine.FilterMode
---@field WrapMode Engine.TextureWrapMode
---@field Anisotropy integer # The level of anisotropic filtering, from 1 to 16.
---@field MipMapBias number # Added to the sampled mip level; negative is sharper.
Engine.Texture = {}

---A 2D texture. Rows run from the bottom up.
---@class Engine.Texture2D : Engine.Texture
---@field White Engine.Texture2D # Static. Read-only.
---@field Black Engine.Texture2D # Static. Read-only.
---@field Format Engine.TextureFormat # Read-only.
---@field IsReadable boolean # Read-only.
Engine.Texture2D = {}

---Makes a texture; its texels are empty until they are set and uploaded with `Apply`.
---@param width integer
---@param height integer
---@param format? Engine.TextureFormat
---@param mipMaps? boolean
---@param linear? boolean
---@return Engine.Texture2D
function Engine.Texture2D.New(width, height, format, mipMaps, linear) end

---@param x integer
---@param y integer
---@param color Color
function Engine.Texture2D:SetPixel(x, y, color) end

---@param x integer
---@param y integer
---@return Color
function Engine.Texture2D:GetPixel(x, y) end

---Sets all texels, row by row from the bottom.
---@param colors Color[]|List<Color>
---@overload fun(self: Engine.Texture2D, x: integer, y: integer, width: integer, height: integer, colors: Color[]|List<Color>)
function Engine.Texture2D:SetPixels(colors) end

---@return List<Color>
---@overload fun(self: Engine.Texture2D, x: integer, y: integer, width: integer, height: integer): List<Color>
function Engine.Texture2D:GetPixels() end

---Uploads the texels and regenerates the mip chain.
---@param keepReadable? boolean
function Engine.Texture2D:Apply(keepReadable) end

---Replaces content and size with a PNG or JPEG image. Returns false, changing nothing, if it can't be loaded.
---@param file string
---@param keepReadable? boolean
---@return boolean
function Engine.Texture2D:LoadImage(file, keepReadable) end

---The bytes of a PNG file of a readable texture.
---@return string
function Engine.Texture2D:EncodePng() end

---How the texels of a texture are stored. Not every format that can be named can be drawn: see `IsSupported`.
---@enum Engine.TextureFormat
Engine.TextureFormat = {
  Alpha8 = 0,
  ARGB4444 = 1,
  RGB24 = 2,
  RGBA32 = 3,
  ARGB32 = 4,
  RGB565 = 5,
  R16 = 6,
  DXT1 = 7,
  DXT5 = 8,
  RGBA4444 = 9,
  BGRA32 = 10,
  RHalf = 11,
  RGHalf = 12,
  RGBAHalf = 13,
  RFloat = 14,
  RGFloat = 15,
  RGBAFloat = 16,
  BC6H = 17,
  BC7 = 18,
  DXT5Crunched = 19,
  PVRTC_RGB2 = 20,
  PVRTC_RGBA2 = 21,
  PVRTC_RGB4 = 22,
  PVRTC_RGBA4 = 23,
  ETC2_RGB = 24,
  ETC2_RGBA1 = 25,
  ETC2_RGBA8 = 26,
  ASTC_4x4 = 27,
  ASTC_5x5 = 28,
  ASTC_6x6 = 29,
  ASTC_8x8 = 30,
  ASTC_10x10 = 31,
  ASTC_12x12 = 32,
  ASTC_HDR_4x4 = 33,
  ASTC_HDR_5x5 = 34,
  ASTC_HDR_6x6 = 35,
  ASTC_HDR_8x8 = 36,
  ASTC_HDR_10x10 = 37,
  ASTC_HDR_12x12 = 38,
  R8 = 39,
  RG16 = 40,
}

---Flipbook animation: the texture is a grid of frames, numbered row by row from the top left.
---@class Engine.TextureSheet
---@field TilesX integer
---@field TilesY integer
---@field Animation Engine.SheetAnimation
---@field Row integer # The row that a single-row animation plays, from the top.
---@field RandomRow boolean # Each particle of a single-row animation picks its own row.
---@field Cycles integer # How often the animation plays during a particle's life.
---@field FrameOverTime Engine.ParticleCurve # Maps the phase of a cycle to the position in the animation, both from 0 to 1.
---@field Enabled boolean # True if the texture has more than one tile. Read-only.
Engine.TextureSheet = {}

---How texture coordinates outside 0 to 1 are treated.
---@enum Engine.TextureWrapMode
Engine.TextureWrapMode = {
  Repeat = 0,
  Clamp = 1,
  Mirror = 2,
}

---The game's timers, in seconds. They start near 0 and are constant during a frame, except for real time.
---@class Engine.Time
---@field Now number # Game time, which runs as fast as `Scale` says. Static. Read-only.
---@field DeltaTime number # Scaled length of the last frame; the step's length inside a physics step. Static. Read-only.
---@field UnscaledNow number # Static. Read-only.
---@field UnscaledDeltaTime number # Static. Read-only.
---@field RealNow number # Real time: it advances during a frame and ignores the time scale. Offscreen runs count 1/30 s for each frame instead. Static. Read-only.
---@field SinceSceneLoad number # Game time since the active scene was loaded. Static. Read-only.
---@field Scale number # How fast game time runs; 0 stops it. Reading it during slow motion gives the speed that follows, so it can be put back later. Static.
---@field PhysicsNow number # The physics clock: the sum of all physics steps, the running one included. Static. Read-only.
---@field PhysicsStep number # Length of a physics step. Static.
---@field FrameCount integer # Static. Read-only.
Engine.Time = {}

---A finger on the screen. Each touch is seen at least once as begun and once as ended or cancelled.
---@class Engine.Touch
---@field Finger integer # From 0; a finger keeps its number until it is lifted.
---@field Phase Engine.TouchPhase # What happened to it this frame.
---@field Position Vector2 # In screen pixels from the lower left.
---@field Delta Vector2 # How far it moved this frame.
Engine.Touch = {}

---@enum Engine.TouchPhase
Engine.TouchPhase = {
  Began = 0,
  Moved = 1,
  Stationary = 2,
  Ended = 3,
  Canceled = 4,
}

---Draws a camera-facing ribbon along the path that its object has taken lately.
---@class Engine.TrailRenderer : Engine.Renderer
---@field Lifetime number # Seconds until a point of the trail disappears.
---@field MinVertexDistance number # How far the object has to move before a new point is added.
---@field Width Engine.ParticleCurve # The width in metres; a curve runs from the head (0) to the tail (1).
---@field Color Engine.ParticleColor # A gradient runs from the head (0) to the tail (1).
---@field PositionCount integer # Read-only.
Engine.TrailRenderer = {}

---A point of the trail; 0 is the oldest.
---@param index integer
---@return Vector3
function Engine.TrailRenderer:GetPosition(index) end

---Removes the trail, so that an object that has jumped draws no streak.
function Engine.TrailRenderer:Clear() end

---The position, rotation and scale of a scene object, relative to its parent.
---@class Engine.Transform : Engine.Component
---@field LocalPosition Vector3
---@field LocalRotation Quaternion
---@field LocalScale Vector3
---@field LocalEulerAngles Vector3 # The local rotation as Euler angles in degrees; see `Rotations`.
---@field Position Vector3
---@field Rotation Quaternion
---@field EulerAngles Vector3
---@field LossyScale Vector3 # The world scale along the object's own axes; approximate under a rotated parent with non-uniform scale. Read-only.
---@field Forward Vector3
---@field Up Vector3 # Read-only.
---@field Right Vector3 # Read-only.
---@field LocalToWorld Engine.Matrix4 # Read-only.
---@field WorldToLocal Engine.Matrix4 # Read-only.
---@field Parent Engine.Transform? # The parent transform; null for a root. Setting it keeps the world transform.
---@field Root Engine.Transform # Read-only.
---@field ChildCount integer # Read-only.
---@field SiblingIndex integer # The index among the parent's children; a new child comes last.
Engine.Transform = {}

---Sets the world position and rotation.
---@param position Vector3
---@param rotation Quaternion
function Engine.Transform:SetPositionAndRotation(position, rotation) end

---@param point Vector3
---@overload fun(self: Engine.Transform, point: Vector3, up: Vector3)
function Engine.Transform:LookAt(point) end

---Rotates by Euler angles about the object's own axes.
---@param degrees Vector3
function Engine.Transform:Rotate(degrees) end

---Transforms a point from local to world space, including scale.
---@param local_ Vector3
---@return Vector3
function Engine.Transform:PointToWorld(local_) end

---@param world Vector3
---@return Vector3
function Engine.Transform:PointToLocal(world) end

---Rotates a direction from local to world space, ignoring scale.
---@param local_ Vector3
---@return Vector3
function Engine.Transform:DirectionToWorld(local_) end

---@param world Vector3
---@return Vector3
function Engine.Transform:DirectionToLocal(world) end

---Rotates and scales a vector from local to world space.
---@param local_ Vector3
---@return Vector3
function Engine.Transform:VectorToWorld(local_) end

---@param world Vector3
---@return Vector3
function Engine.Transform:VectorToLocal(world) end

---@param index integer
---@return Engine.Transform
function Engine.Transform:GetChild(index) end

---@param ancestor Engine.Transform
---@return boolean
function Engine.Transform:IsChildOf(ancestor) end

---@param newParent Engine.Transform? # The new parent, or null to become a root.
---@param keepWorldTransform? boolean # False keeps the local position, rotation and scale instead.
function Engine.Transform:SetParent(newParent, keepWorldTransform) end

function Engine.Transform:DetachChildren() end

---Finds a descendant by its path "child/grandchild", inactive ones included.
---@param path string
---@return Engine.Transform?
function Engine.Transform:Find(path) end

---@param x number
---@param y number
---@param z number
function Engine.Transform:SetPosition(x, y, z) end

---@param x number
---@param y number
---@param z number
function Engine.Transform:SetLocalPosition(x, y, z) end

---@param x number
---@param y number
---@param z number
function Engine.Transform:SetLocalScale(x, y, z) end

---Follows a path "child/grandchild", at each step to the first child of that name; the empty path is the transform itself.
---@param path string
---@return Engine.Transform?
function Engine.Transform:FindHard(path) end

---The first transform of that name: this one, or one below it, depth first.
---@param name string
---@return Engine.Transform?
---@overload fun(self: Engine.Transform, name1: string, name2: string): Engine.Transform?
---@overload fun(self: Engine.Transform, name1: string, name2: string, name3: string): Engine.Transform?
function Engine.Transform:FindByName(name) end

---@param to Vector3
---@param seconds number
---@return Tween.Tween
function Engine.Transform:TweenPosition(to, seconds) end

---Tweens the world y and leaves x and z to whoever else moves the object.
---@param to number
---@param seconds number
---@return Tween.Tween
function Engine.Transform:TweenHeight(to, seconds) end

---Tweens all three axes of the local scale to one value.
---@param to number
---@param seconds number
---@return Tween.Tween
function Engine.Transform:TweenScale(to, seconds) end

Engine.UI = {}

---How content is aligned inside its rectangle. Prefabs store the numeric values.
---@enum Engine.UI.Alignment
Engine.UI.Alignment = {
  UpperLeft = 0,
  UpperCenter = 1,
  UpperRight = 2,
  MiddleLeft = 3,
  MiddleCenter = 4,
  MiddleRight = 5,
  LowerLeft = 6,
  LowerCenter = 7,
  LowerRight = 8,
}

---@enum Engine.UI.AspectMode
Engine.UI.AspectMode = {
  None = 0,
  WidthControlsHeight = 1,
  HeightControlsWidth = 2,
  ---The largest size that fits inside the parent.
  FitInParent = 3,
  ---The smallest size that covers the whole parent.
  EnvelopeParent = 4,
}

---Keeps its rectangle at a fixed aspect ratio.
---@class Engine.UI.AspectRatioFitter : Engine.UI.UiBehaviour
---@field AspectMode Engine.UI.AspectMode
---@field AspectRatio number # Width divided by height.
Engine.UI.AspectRatioFitter = {}

---Raises an event when it is clicked, or submitted from the keyboard while it has the focus.
---@class Engine.UI.Button : Engine.UI.Selectable
---@field Click Engine.UI.Button.Event # Read-only.
Engine.UI.Button = {}

---@param data Engine.EventSystems.PointerEventData
function Engine.UI.Button:OnPointerClick(data) end

---@param data Engine.EventSystems.BaseEventData
function Engine.UI.Button:OnSubmit(data) end

---Makes this the only listener added at run time; those saved with the prefab stay. Without one there is none.
---@param call (fun())?
function Engine.UI.Button:AddClickListener(call) end

---The listeners of a widget: persistent ones from the prefab and those added at run time. An exception in one is logged and doesn't stop the others.
---@class Engine.UI.Button.Event : Engine.Events.Event
Engine.UI.Button.Event = {}

function Engine.UI.Button.Event:Invoke() end

---Decides how large a unit of a root canvas is on the screen.
---@class Engine.UI.CanvasScaler : Engine.UI.UiBehaviour
---@field ScaleMode Engine.UI.ScaleMode
---@field ScaleFactor number # Screen pixels in one unit where the size doesn't follow the screen.
---@field ReferenceResolution Vector2 # The screen size for which the layout was made.
---@field Match number # 0 keeps the layout's width, 1 its height, values between weigh both.
---@field Expand boolean # Keeps the canvas at least as large as the reference resolution on both axes; overrides `Match`.
---@field DynamicPixelsPerUnit number # Font pixels in one unit of a canvas in the world.
Engine.UI.CanvasScaler = {}

---Gives its own rectangle the size that the layout elements on it ask for.
---@class Engine.UI.ContentSizeFitter : Engine.UI.UiBehaviour
---@field HorizontalFit Engine.UI.SizeFit
---@field VerticalFit Engine.UI.SizeFit
Engine.UI.ContentSizeFitter = {}

---Shows the chosen one of several options, and opens a list of all of them when it is clicked.
---@class Engine.UI.Dropdown : Engine.UI.Selectable
---@field Template Engine.RectTransform? # An inactive child that is instantiated as the open list. It contains one `Toggle`, the row that is repeated for each option; the row's parent grows to hold all rows and may be the content of a `ScrollRect`.
---@field CaptionText Engine.UI.Text? # Shows the chosen option's text.
---@field CaptionImage Engine.UI.Image?
---@field ItemText Engine.UI.Text? # The label inside the template's row.
---@field ItemImage Engine.UI.Image?
---@field Options List<Engine.UI.Dropdown.OptionData> # The options. After changing the list in place, call `RefreshShownValue`.
---@field ValueChanged Engine.UI.Dropdown.Event # Raised on every change, also from code, with the new index. Read-only.
---@field Value integer # The index of the chosen option. While there are no options, any index is kept for when they arrive.
---@field IsExpanded boolean # Read-only.
Engine.UI.Dropdown = {}

---Sets the index without raising `ValueChanged`.
---@param index integer
function Engine.UI.Dropdown:SetValueWithoutNotify(index) end

---@param texts string[]|List<string>
function Engine.UI.Dropdown:AddOptions(texts) end

---Removes all options and resets the index to 0.
function Engine.UI.Dropdown:ClearOptions() end

---Shows the chosen option in the caption.
function Engine.UI.Dropdown:RefreshShownValue() end

---@param data Engine.EventSystems.PointerEventData
function Engine.UI.Dropdown:OnPointerClick(data) end

---@param data Engine.EventSystems.BaseEventData
function Engine.UI.Dropdown:OnSubmit(data) end

---@param data Engine.EventSystems.BaseEventData
function Engine.UI.Dropdown:OnCancel(data) end

---Opens the option list.
function Engine.UI.Dropdown:Show() end

---Closes the option list.
function Engine.UI.Dropdown:Hide() end

---The listeners of a widget: persistent ones from the prefab and those added at run time. An exception in one is logged and doesn't stop the others.
---@class Engine.UI.Dropdown.Event : Engine.Events.Event_int
Engine.UI.Dropdown.Event = {}

---@param value integer
function Engine.UI.Dropdown.Event:Invoke(value) end

---One entry of a `Dropdown`.
---@class Engine.UI.Dropdown.OptionData
---@field text string
---@field image Engine.Sprite?
Engine.UI.Dropdown.OptionData = {}

---@return Engine.UI.Dropdown.OptionData
---@overload fun(text: string, image?: Engine.Sprite?): Engine.UI.Dropdown.OptionData
function Engine.UI.Dropdown.OptionData.New() end

---The base of everything that a canvas draws. A graphic builds a mesh once and again only after it was marked dirty; the work is done in the canvas pass, so marking is cheap and allowed anywhere.
---@class Engine.UI.Graphic : Engine.UI.UiBehaviour
---@field DefaultMaterial Engine.Material # The material of every graphic that has no material of its own. Static. Read-only.
---@field Color Color # Multiplied with the texture.
---@field RaycastTarget boolean # Whether the pointer can hit the graphic.
---@field Material Engine.Material? # The graphic's own material; assigning null restores the default UI material.
---@field CurrentMaterial Engine.Material? # The material that the graphic is currently drawn with. Read-only.
---@field MaterialForRendering Engine.Material? # `Material` after all material modifiers on the object have run; null draws nothing. Read-only.
---@field MainTexture Engine.Texture? # Read-only.
---@field Canvas Engine.Canvas? # The nearest enabled canvas on this object or an ancestor. Read-only.
Engine.UI.Graphic = {}

---Runs when mesh and material are up to date again.
function Engine.UI.Graphic:GraphicUpdateComplete() end

---Fades the tint to a colour over the given seconds of unscaled time.
---@param color Color
---@param seconds number
function Engine.UI.Graphic:FadeTint(color, seconds) end

---Fades the tint's alpha to a value over the given seconds of unscaled time.
---@param alpha number
---@param seconds number
function Engine.UI.Graphic:FadeAlpha(alpha, seconds) end

function Engine.UI.Graphic:MarkVerticesDirty() end

function Engine.UI.Graphic:MarkMaterialDirty() end

---Requests a layout rebuild, because the graphic's preferred size may have changed.
function Engine.UI.Graphic:MarkLayoutDirty() end

function Engine.UI.Graphic:MarkAllDirty() end

---Lets the pointer hit the graphics of the canvas on its object; other canvases above or below need their own.
---@class Engine.UI.GraphicRaycaster : Engine.UI.UiBehaviour
Engine.UI.GraphicRaycaster = {}

---Places the children in a row, from the left.
---@class Engine.UI.HorizontalLayoutGroup : Engine.UI.LinearLayoutGroup
Engine.UI.HorizontalLayoutGroup = {}

---@enum Engine.UI.HorizontalOverflow
Engine.UI.HorizontalOverflow = {
  Wrap = 0,
  Overflow = 1,
}

---Shows a sprite; without one, a rectangle in its colour, and nothing once the sprite's texture is destroyed.
---@class Engine.UI.Image : Engine.UI.MaskableGraphic
---@field Sprite Engine.Sprite?
---@field OverrideSprite Engine.Sprite? # Shown in place of `Sprite` as long as it is set.
---@field ActiveSprite Engine.Sprite? # The sprite that is shown. Read-only.
---@field Type Engine.UI.Image.Type
---@field PreserveAspect boolean # Keeps a simple or filled sprite from being distorted.
---@field FillCenter boolean # Whether the middle of a sliced or tiled sprite is drawn.
---@field FillAmount number # The fraction that a filled image shows, from 0 to 1.
---@field FillMethod Engine.UI.Image.FillMethod
---@field FillOrigin integer # Where filling begins: 0 left or bottom, 1 right or top; radial ones turn about an edge or start from it (0 bottom, 1 left, 2 top, 3 right), or turn about a corner (0 bottom left, then clockwise).
---@field FillClockwise boolean
Engine.UI.Image = {}

---Gives the rectangle the sprite's own size.
function Engine.UI.Image:SetNativeSize() end

---The shape in which a filled `Image` is revealed.
---@enum Engine.UI.Image.FillMethod
Engine.UI.Image.FillMethod = {
  Horizontal = 0,
  Vertical = 1,
  Radial90 = 2,
  Radial180 = 3,
  Radial360 = 4,
}

---How an `Image` fits its sprite into the rectangle.
---@enum Engine.UI.Image.Type
Engine.UI.Image.Type = {
  ---Stretched as a whole.
  Simple = 0,
  ---The border keeps its size, the rest is stretched.
  Sliced = 1,
  ---The border keeps its size, the rest is repeated.
  Tiled = 2,
  ---Only a fraction of the sprite is shown.
  Filled = 3,
}

---An editable text field.
---@class Engine.UI.InputField : Engine.UI.Selectable
---@field TextComponent Engine.UI.Text? # Shows the text.
---@field Placeholder Engine.UI.Graphic? # Visible while the field is empty.
---@field CharacterLimit integer # The most UTF-16 units that fit; 0 for no limit.
---@field IsPassword boolean # Shows dots in place of the characters.
---@field MultiLine boolean # Whether the enter key begins a new line instead of ending the editing.
---@field SelectionColor Color
---@field ValueChanged Engine.UI.InputField.Event # Raised on every change, also from code, with the new text. Read-only.
---@field EndEdit Engine.UI.InputField.Event # Raised with the text when editing ends. Read-only.
---@field Validate (fun(arg1: string, arg2: integer, arg3: string): string)? # Filters each typed character, given the text so far and the caret index. Returns the character to insert; an empty string, '\0' in C#, rejects it.
---@field text string
---@field IsFocused boolean # Whether the field is being edited and receives typed text. Read-only.
Engine.UI.InputField = {}

---Sets the text without raising `ValueChanged`.
---@param text string?
function Engine.UI.InputField:SetTextWithoutNotify(text) end

---Begins editing. A listener of `EndEdit` may call it to keep the focus, unless the selection is moving elsewhere.
function Engine.UI.InputField:Activate() end

---Ends editing and raises `EndEdit`.
function Engine.UI.InputField:Deactivate() end

---@param data Engine.EventSystems.BaseEventData
function Engine.UI.InputField:OnSubmit(data) end

---@param data Engine.EventSystems.BaseEventData
function Engine.UI.InputField:OnUpdateSelected(data) end

---@param data Engine.EventSystems.PointerEventData
function Engine.UI.InputField:OnInitializePotentialDrag(data) end

---@param data Engine.EventSystems.PointerEventData
function Engine.UI.InputField:OnDrag(data) end

---@param call (fun(obj: string))?
function Engine.UI.InputField:AddEndEditListener(call) end

---The listeners of a widget: persistent ones from the prefab and those added at run time. An exception in one is logged and doesn't stop the others.
---@class Engine.UI.InputField.Event : Engine.Events.Event_string
Engine.UI.InputField.Event = {}

---@param value string
function Engine.UI.InputField.Event:Invoke(value) end

---Overrides the sizes that other layout elements on its object report. A negative value leaves that size to them.
---@class Engine.UI.LayoutElement : Engine.UI.UiBehaviour
---@field IgnoreLayout boolean
---@field MinWidth number
---@field MinHeight number
---@field PreferredWidth number
---@field PreferredHeight number
---@field FlexibleWidth number
---@field FlexibleHeight number
---@field LayoutPriority integer
Engine.UI.LayoutElement = {}

---The base of components that place the children of their object.
---@class Engine.UI.LayoutGroup : Engine.UI.UiBehaviour
---@field Padding Engine.UI.Padding
---@field ChildAlignment Engine.UI.Alignment
Engine.UI.LayoutGroup = {}

function Engine.UI.LayoutGroup:CalculateHorizontalInput() end

function Engine.UI.LayoutGroup:CalculateVerticalInput() end

function Engine.UI.LayoutGroup:PlaceHorizontally() end

function Engine.UI.LayoutGroup:PlaceVertically() end

---Rebuilds dirty layouts. Marking is cheap and may be repeated; the work is done once, before drawing, starting from the topmost group that the mark can affect.
---@class Engine.UI.LayoutPass
Engine.UI.LayoutPass = {}

---Queues a rebuild of the layout that this rectangle belongs to.
---@param rect Engine.RectTransform?
function Engine.UI.LayoutPass.Mark(rect) end

---Lays out a rectangle and its children immediately. Inactive ones are passed over.
---@param root Engine.RectTransform
function Engine.UI.LayoutPass.Rebuild(root) end

---The combined sizes of a rectangle's layout elements. Axis 0 is the width, 1 the height.
---@class Engine.UI.LayoutSize
Engine.UI.LayoutSize = {}

---@param rect Engine.RectTransform
---@param axis integer
---@return number
function Engine.UI.LayoutSize.Min(rect, axis) end

---The preferred size, which is never less than the minimum.
---@param rect Engine.RectTransform
---@param axis integer
---@return number
function Engine.UI.LayoutSize.Preferred(rect, axis) end

---@param rect Engine.RectTransform
---@param axis integer
---@return number
function Engine.UI.LayoutSize.Flexible(rect, axis) end

---Places the children one after another, in a row or a column.
---@class Engine.UI.LinearLayoutGroup : Engine.UI.LayoutGroup
---@field Spacing number
---@field ControlChildWidth boolean # Gives the children the widths they want; otherwise they keep their own.
---@field ControlChildHeight boolean
---@field ExpandChildWidth boolean # Distributes leftover width even to children that have no flexible width.
---@field ExpandChildHeight boolean
Engine.UI.LinearLayoutGroup = {}

---A stencil mask: descendants are visible only where its own graphic draws. Masks nest up to eight deep.
---@class Engine.UI.Mask : Engine.UI.UiBehaviour
---@field ShowMaskGraphic boolean # Whether the mask's own graphic is visible.
---@field Graphic Engine.UI.Graphic? # Read-only.
Engine.UI.Mask = {}

---A graphic that masks can hide in part.
---@class Engine.UI.MaskableGraphic : Engine.UI.Graphic
---@field Maskable boolean # Whether masks act on this graphic.
Engine.UI.MaskableGraphic = {}

---Returns a variant of the material that tests the stencil of the enclosing masks. The operation is idempotent.
---@param material Engine.Material?
---@return Engine.Material?
function Engine.UI.MaskableGraphic:ModifyMaterial(material) end

---Called when an enclosing stencil mask was enabled or disabled.
function Engine.UI.MaskableGraphic:RecalculateMasking() end

---Finds the enclosing rectangular mask again, after one was enabled or disabled.
function Engine.UI.MaskableGraphic:RecalculateClipping() end

---Culls the graphic while it lies entirely outside the rectangle.
---@param clipRect Engine.Rect
---@param validRect boolean
function Engine.UI.MaskableGraphic:Cull(clipRect, validRect) end

---@param clipRect Engine.Rect # The visible area in the space of the nearest canvas scaler. It may be empty.
---@param validRect boolean # False turns clipping off.
function Engine.UI.MaskableGraphic:SetClipRect(clipRect, validRect) end

---Sets the width of the edges over which the content fades.
---@param clipSoftness Vector2
function Engine.UI.MaskableGraphic:SetClipSoftness(clipSoftness) end

---Modifies the mesh of the graphic on the same object, which is rebuilt when an effect is enabled or disabled. Effects run in component order.
---@class Engine.UI.MeshEffect : Engine.UI.UiBehaviour
Engine.UI.MeshEffect = {}

---Called while the component is disabled too.
---@param mesh Engine.UI.UiMeshBuilder
---@overload fun(self: Engine.UI.MeshEffect, mesh: Engine.Mesh)
function Engine.UI.MeshEffect:ModifyMesh(mesh) end

---The keyboard navigation settings of a control.
---@class Engine.UI.Navigation
---@field Mode Engine.UI.Navigation.Mode
---@field Left Engine.UI.Selectable?
---@field Right Engine.UI.Selectable?
---@field Up Engine.UI.Selectable?
---@field Down Engine.UI.Selectable?
Engine.UI.Navigation = {}

---@return Engine.UI.Navigation
function Engine.UI.Navigation.New() end

---Which arrow keys move the focus away from a control, and how their target is chosen.
---@enum Engine.UI.Navigation.Mode
Engine.UI.Navigation.Mode = {
  ---Keyboard navigation neither reaches nor leaves the control.
  None = 0,
  Horizontal = 1,
  Vertical = 2,
  ---The nearest control in the key's direction.
  Automatic = 3,
  ---The controls named in the `Navigation`.
  Explicit = 4,
}

---Insets along the four edges of a rectangle.
---@class Engine.UI.Padding
---@field Left integer
---@field Right integer
---@field Top integer
---@field Bottom integer
Engine.UI.Padding = {}

---Insets along the four edges of a rectangle.
---@param left integer
---@param right integer
---@param top integer
---@param bottom integer
---@return Engine.UI.Padding
function Engine.UI.Padding.New(left, right, top, bottom) end

---Shows a texture, or a part of one; without one, a rectangle in its colour, and nothing once its texture is destroyed.
---@class Engine.UI.RawImage : Engine.UI.MaskableGraphic
---@field Texture Engine.Texture?
---@field UvRect Engine.Rect # The UV rectangle that is shown; outside 0 to 1 the texture's wrap mode applies.
Engine.UI.RawImage = {}

---Gives the rectangle the size of what is shown, a unit for each texel.
function Engine.UI.RawImage:SetNativeSize() end

---Clips all descendants to its rectangle, without using the stencil buffer.
---@class Engine.UI.RectMask : Engine.UI.UiBehaviour
---@field Padding Engine.UI.Padding # Insets the clip rectangle: left, right, top, bottom.
---@field Softness Vector2
Engine.UI.RectMask = {}

---@enum Engine.UI.ScaleMode
Engine.UI.ScaleMode = {
  ConstantPixelSize = 0,
  ScaleWithScreenSize = 1,
}

---A scroll view: moves content inside a viewport by dragging, with the wheel, or from code.
---@class Engine.UI.ScrollRect : Engine.UI.UiBehaviour
---@field Content Engine.RectTransform? # The rectangle that scrolls.
---@field Viewport Engine.RectTransform? # The visible area; null uses the object's own rectangle.
---@field Horizontal boolean
---@field Vertical boolean
---@field Movement Engine.UI.ScrollRect.MovementType
---@field Elasticity number # Seconds that content takes to spring back.
---@field Inertia boolean # Whether the content keeps moving after a drag ends.
---@field DecelerationRate number # The fraction of the velocity that is left after one second.
---@field ScrollSensitivity number # Units for a notch of the wheel.
---@field ValueChanged Engine.UI.ScrollRect.Event # Raised with the normalised position whenever the content has moved or changed its size, also from code. Read-only.
---@field Velocity Vector2 # Units per second.
---@field NormalizedPosition Vector2 # 0 shows the left or lower end of the content, 1 the other one.
---@field HorizontalNormalizedPosition number
---@field VerticalNormalizedPosition number
Engine.UI.ScrollRect = {}

function Engine.UI.ScrollRect:StopMovement() end

---Scrolls by the least distance that makes a descendant of the content fully visible.
---@param target Engine.RectTransform
function Engine.UI.ScrollRect:ScrollIntoView(target) end

---@param data Engine.EventSystems.PointerEventData
function Engine.UI.ScrollRect:OnInitializePotentialDrag(data) end

---@param data Engine.EventSystems.PointerEventData
function Engine.UI.ScrollRect:OnBeginDrag(data) end

---@param data Engine.EventSystems.PointerEventData
function Engine.UI.ScrollRect:OnDrag(data) end

---@param data Engine.EventSystems.PointerEventData
function Engine.UI.ScrollRect:OnEndDrag(data) end

---@param data Engine.EventSystems.PointerEventData
function Engine.UI.ScrollRect:OnScroll(data) end

---@param from number
---@param to number
---@param duration number
---@param complete? (fun())?
---@return Tween.Tween
function Engine.UI.ScrollRect:DoVerticalPosition(from, to, duration, complete) end

---@param from number
---@param to number
---@param duration number
---@param complete? (fun())?
---@return Tween.Tween
function Engine.UI.ScrollRect:DoHorizontalPosition(from, to, duration, complete) end

---The end is reported with the tween itself.
---@param from number
---@param to number
---@param duration number
---@param complete? (fun(obj: Tween.Tween))?
---@return Tween.Tween
function Engine.UI.ScrollRect:DoVerticalPositionAction(from, to, duration, complete) end

---The end is reported with the tween itself.
---@param from number
---@param to number
---@param duration number
---@param complete? (fun(obj: Tween.Tween))?
---@return Tween.Tween
function Engine.UI.ScrollRect:DoHorizontalPositionAction(from, to, duration, complete) end

---The listeners of a widget: persistent ones from the prefab and those added at run time. An exception in one is logged and doesn't stop the others.
---@class Engine.UI.ScrollRect.Event : Engine.Events.Event_Vector2
Engine.UI.ScrollRect.Event = {}

---@param value Vector2
function Engine.UI.ScrollRect.Event:Invoke(value) end

---@enum Engine.UI.ScrollRect.MovementType
Engine.UI.ScrollRect.MovementType = {
  ---The content can be moved anywhere.
  Unrestricted = 0,
  ---The content springs back after being dragged past its edges.
  Elastic = 1,
  ---The content stops at its edges.
  Clamped = 2,
}

---The base class of controls: tracks hover, press and focus, and shows the resulting state.
---@class Engine.UI.Selectable : Engine.UI.UiBehaviour
---@field Interactable boolean # The control's own flag, ignoring canvas groups; see `IsInteractable`.
---@field Transition Engine.UI.Selectable.Transition
---@field Colors Engine.UI.StateColors
---@field Sprites Engine.UI.StateSprites
---@field TargetGraphic Engine.UI.Graphic? # The graphic that shows the state; the one on the object unless another is set.
---@field IsInteractable boolean # Whether the control accepts input, given its own flag and all enclosing canvas groups. Read-only.
---@field CurrentState Engine.UI.SelectionState # Read-only.
---@field Navigation Engine.UI.Navigation
Engine.UI.Selectable = {}

---Gives this control the keyboard focus.
function Engine.UI.Selectable:Select() end

---@param data Engine.EventSystems.PointerEventData
function Engine.UI.Selectable:OnPointerEnter(data) end

---@param data Engine.EventSystems.PointerEventData
function Engine.UI.Selectable:OnPointerExit(data) end

---@param data Engine.EventSystems.PointerEventData
function Engine.UI.Selectable:OnPointerDown(data) end

---@param data Engine.EventSystems.PointerEventData
function Engine.UI.Selectable:OnPointerUp(data) end

---@param data Engine.EventSystems.BaseEventData
function Engine.UI.Selectable:OnSelect(data) end

---@param data Engine.EventSystems.BaseEventData
function Engine.UI.Selectable:OnDeselect(data) end

---Moves the focus to the neighbouring control, unless this one was only selected by a click.
---@param data Engine.EventSystems.AxisEventData
function Engine.UI.Selectable:OnMove(data) end

---@param direction Engine.EventSystems.MoveDirection
---@return Engine.UI.Selectable? # The control that an arrow key leads to, or null.
function Engine.UI.Selectable:FindSelectable(direction) end

---How a control shows its state.
---@enum Engine.UI.Selectable.Transition
Engine.UI.Selectable.Transition = {
  None = 0,
  ColorTint = 1,
  SpriteSwap = 2,
  Animation = 3,
}

---The visual state of a control.
---@enum Engine.UI.SelectionState
Engine.UI.SelectionState = {
  Normal = 0,
  Highlighted = 1,
  Pressed = 2,
  Selected = 3,
  Disabled = 4,
}

---A drop shadow: draws an offset, recoloured duplicate behind the graphic.
---@class Engine.UI.Shadow : Engine.UI.MeshEffect
---@field EffectColor Color
---@field EffectDistance Vector2
---@field UseGraphicAlpha boolean # Makes the shadow as transparent as the graphic is.
Engine.UI.Shadow = {}

---@param from Vector2
---@param to Vector2
---@param duration number
---@param complete? (fun())?
---@return Tween.Tween
function Engine.UI.Shadow:DoEffectDistance(from, to, duration, complete) end

---@param from Color
---@param to Color
---@param duration number
---@param complete? (fun())?
---@return Tween.Tween
function Engine.UI.Shadow:DoEffectColor(from, to, duration, complete) end

---@enum Engine.UI.SizeFit
Engine.UI.SizeFit = {
  Unconstrained = 0,
  Min = 1,
  Preferred = 2,
}

---Sets a number by dragging a handle along a line.
---@class Engine.UI.Slider : Engine.UI.Selectable
---@field ValueChanged Engine.UI.Slider.Event # Raised on every change, also from code, with the new value. Read-only.
---@field MinValue number
---@field MaxValue number
---@field WholeNumbers boolean
---@field Direction Engine.UI.Slider.Direction
---@field FillRect Engine.RectTransform? # Covers the part of its parent below the value. A filled image shows it by its fill amount.
---@field HandleRect Engine.RectTransform? # Moves along its parent.
---@field Value number
---@field NormalizedValue number # From 0 at the lower limit to 1 at the upper one.
Engine.UI.Slider = {}

---Sets the value without raising `ValueChanged`.
---@param value number
function Engine.UI.Slider:SetValueWithoutNotify(value) end

---@param data Engine.EventSystems.PointerEventData
function Engine.UI.Slider:OnDrag(data) end

---@param data Engine.EventSystems.PointerEventData
function Engine.UI.Slider:OnInitializePotentialDrag(data) end

---@param call (fun(obj: number))?
function Engine.UI.Slider:AddValueChangedListener(call) end

---@param from number # Where it begins, unless it begins where it is.
---@param to number # Where it ends.
---@param duration number # Seconds.
---@param complete? (fun())? # Called at the end.
---@param fromNow? boolean # Starts from the current value.
---@return Tween.Tween
function Engine.UI.Slider:DoValueLiner(from, to, duration, complete, fromNow) end

---@enum Engine.UI.Slider.Direction
Engine.UI.Slider.Direction = {
  LeftToRight = 0,
  RightToLeft = 1,
  BottomToTop = 2,
  TopToBottom = 3,
}

---The listeners of a widget: persistent ones from the prefab and those added at run time. An exception in one is logged and doesn't stop the others.
---@class Engine.UI.Slider.Event : Engine.Events.Event_float
Engine.UI.Slider.Event = {}

---@param value number
function Engine.UI.Slider.Event:Invoke(value) end

---The tint of the target graphic in each state.
---@class Engine.UI.StateColors
---@field Normal Color
---@field Highlighted Color
---@field Pressed Color
---@field Selected Color
---@field Disabled Color
---@field FadeDuration number # Seconds.
Engine.UI.StateColors = {}

---@return Engine.UI.StateColors
function Engine.UI.StateColors.New() end

---The target image's sprite in each state other than normal; null keeps its own sprite.
---@class Engine.UI.StateSprites
---@field Highlighted Engine.Sprite?
---@field Pressed Engine.Sprite?
---@field Selected Engine.Sprite?
---@field Disabled Engine.Sprite?
Engine.UI.StateSprites = {}

---Shows text, laid out in its rectangle.
---@class Engine.UI.Text : Engine.UI.MaskableGraphic
---@field text string # The displayed string, which may contain markup if `RichText` is on.
---@field Font Engine.Font? # Null selects the built-in font.
---@field FontSize integer
---@field FontStyle Engine.FontStyle
---@field Alignment Engine.UI.Alignment
---@field LineSpacing number # The distance between lines, as a multiple of the line height.
---@field RichText boolean # Whether tags in the text change size, style and colour.
---@field HorizontalOverflow Engine.UI.HorizontalOverflow
---@field VerticalOverflow Engine.UI.VerticalOverflow
---@field PixelsPerUnit number # Font pixels in one unit: glyphs are drawn at the size that they have on the screen. Read-only.
---@field PreferredWidth number # Read-only.
---@field PreferredHeight number # Read-only.
Engine.UI.Text = {}

---Counts an integer up or down in the text.
---@param from integer
---@param to integer
---@param duration number
---@param complete? (fun())?
---@return Tween.Tween
function Engine.UI.Text:DoNumberTo(from, to, duration, complete) end

---Only reports the values; the listener decides how the text shows them.
---@param from number
---@param to number
---@param duration number
---@param complete? (fun())?
---@param onUpdate? (fun(obj: number))?
---@return Tween.Tween
function Engine.UI.Text:DoFloatNumberTo(from, to, duration, complete, onUpdate) end

---A check box; in a group at most one toggle is on.
---@class Engine.UI.Toggle : Engine.UI.Selectable
---@field ValueChanged Engine.UI.Toggle.Event # Raised on every change, also from code, with the new state. Read-only.
---@field Graphic Engine.UI.Graphic? # The check mark, visible only while the toggle is on.
---@field ToggleTransition Engine.UI.Toggle.Transition
---@field IsOn boolean
---@field Group Engine.UI.ToggleGroup?
Engine.UI.Toggle = {}

---Sets the state without raising `ValueChanged`.
---@param value boolean
function Engine.UI.Toggle:SetIsOnWithoutNotify(value) end

---@param data Engine.EventSystems.PointerEventData
function Engine.UI.Toggle:OnPointerClick(data) end

---@param data Engine.EventSystems.BaseEventData
function Engine.UI.Toggle:OnSubmit(data) end

---@param call (fun(obj: boolean))?
function Engine.UI.Toggle:AddValueChangedListener(call) end

---Makes this the only listener added at run time. It is called only when the toggle is switched on, and never re-entrantly. Without one there is none.
---@param call (fun(obj: boolean))?
function Engine.UI.Toggle:AddClickListener(call) end

---Takes the listeners off the click handler beside the toggle.
function Engine.UI.Toggle:RemoveListeners() end

---The listeners of a widget: persistent ones from the prefab and those added at run time. An exception in one is logged and doesn't stop the others.
---@class Engine.UI.Toggle.Event : Engine.Events.Event_bool
Engine.UI.Toggle.Event = {}

---@param value boolean
function Engine.UI.Toggle.Event:Invoke(value) end

---@enum Engine.UI.Toggle.Transition
Engine.UI.Toggle.Transition = {
  None = 0,
  Fade = 1,
}

---Lets at most one of its toggles be on.
---@class Engine.UI.ToggleGroup : Engine.UI.UiBehaviour
---@field AllowSwitchOff boolean # Whether the user may switch the last one off.
Engine.UI.ToggleGroup = {}

---@return boolean
function Engine.UI.ToggleGroup:AnyTogglesOn() end

---The toggle that is on, or null.
---@return Engine.UI.Toggle?
function Engine.UI.ToggleGroup:FirstOn() end

function Engine.UI.ToggleGroup:SwitchAllOff() end

---The base class of components that sit on a RectTransform and receive UI change notifications.
---@class Engine.UI.UiBehaviour : Engine.Behaviour
---@field RectTransform Engine.RectTransform # Read-only.
Engine.UI.UiBehaviour = {}

---The vertices and triangles of a graphic while it is being built.
---@class Engine.UI.UiMeshBuilder
---@field VertexCount integer # Read-only.
---@field IndexCount integer # Read-only.
Engine.UI.UiMeshBuilder = {}

function Engine.UI.UiMeshBuilder:Clear() end

---@param index integer
---@return Engine.UI.UiVertex
function Engine.UI.UiMeshBuilder:GetVertex(index) end

---@param index integer
---@param vertex Engine.UI.UiVertex
function Engine.UI.UiMeshBuilder:SetVertex(index, vertex) end

---A vertex of a UI mesh, with every channel that UI shaders may read.
---@class Engine.UI.UiVertex
---@field Position Vector3
---@field Normal Vector3
---@field Tangent Vector4
---@field Color any
---@field Uv0 Vector4
---@field Uv1 Vector4
---@field Uv2 Vector4
---@field Uv3 Vector4
Engine.UI.UiVertex = {}

---Places the children in a column, from the top.
---@class Engine.UI.VerticalLayoutGroup : Engine.UI.LinearLayoutGroup
Engine.UI.VerticalLayoutGroup = {}

---@enum Engine.UI.VerticalOverflow
Engine.UI.VerticalOverflow = {
  Truncate = 0,
  Overflow = 1,
}

Engine.Video = {}

---An MP4 or WebM file held in memory; it is only decoded when a `VideoPlayer` plays it.
---@class Engine.Video.VideoClip : Engine.EngineObject
Engine.Video.VideoClip = {}

---Plays an MP4 or WebM video with its sound into a texture, in real time whatever the time scale is. Its events are raised in its frame callback.
---@class Engine.Video.VideoPlayer : Engine.Behaviour
---@field Clip Engine.Video.VideoClip? # Setting a clip replaces the URL and ends playback.
---@field Url string # An HTTP URL or the path of a file. Setting one replaces the clip and ends playback.
---@field PlayOnEnable boolean
---@field Loop boolean
---@field SendFrameReadyEvents boolean
---@field TargetTexture Engine.RenderTexture? # If set, each frame is also drawn into this texture, stretched to fill it.
---@field AudioSource Engine.AudioSource? # Plays the first audio track. Without one, the player adds a source to its object when it needs it.
---@field Texture Engine.Texture? # The frame that was shown last; null before the first one. Read-only.
---@field IsPrepared boolean # Read-only.
---@field IsPlaying boolean # True from `Play` on, also while the video is still being prepared. Read-only.
---@field FrameIndex integer # The index of the current frame; setting it seeks. Of several in quick succession, those are shown for which there is time, and always the last.
---@field FrameCount integer # 0 until the video is prepared. Read-only.
---@field FrameRate number # Frames a second; 0 until the video is prepared. Read-only.
---@field Prepared Event # Raised when the size and length are known and playback can begin without delay. Handlers: `fun(obj: Engine.Video.VideoPlayer)`.
---@field FrameReady Event # Raised with the index of each decoded frame, if `SendFrameReadyEvents` is on. Handlers: `fun(arg1: Engine.Video.VideoPlayer, arg2: integer)`.
---@field EndReached Event # Raised after the last frame, also when the video loops. Handlers: `fun(obj: Engine.Video.VideoPlayer)`.
---@field ErrorReceived Event # Raised with a description when the video can't be played; the player has stopped. Handlers: `fun(arg1: Engine.Video.VideoPlayer, arg2: string)`.
Engine.Video.VideoPlayer = {}

---Opens the video and shows its first frame; without a source, as soon as one is set.
function Engine.Video.VideoPlayer:Prepare() end

---Starts or resumes playback; after the end, from the beginning.
function Engine.Video.VideoPlayer:Play() end

function Engine.Video.VideoPlayer:Pause() end

---Ends playback, rewinds and frees the decoders.
function Engine.Video.VideoPlayer:Stop() end

---Applies a `VolumeProfile` to the cameras that ask for its object's layer; usually it sits on the camera itself.
---@class Engine.Volume : Engine.Behaviour
---@field SharedProfile Engine.DataAsset? # The profile asset, which other volumes may use too. It applies until the volume has a `Profile` of its own.
---@field Weight number # How strongly the profile is blended in, from 0 to 1.
Engine.Volume = {}

---Waits until the frame has been drawn, so that a capture sees all of it.
---@class Engine.WaitForEndOfFrame : Engine.WaitInstruction
Engine.WaitForEndOfFrame = {}

---@return Engine.WaitForEndOfFrame
function Engine.WaitForEndOfFrame.New() end

---Waits for the next physics step.
---@class Engine.WaitForPhysicsStep : Engine.WaitInstruction
Engine.WaitForPhysicsStep = {}

---@return Engine.WaitForPhysicsStep
function Engine.WaitForPhysicsStep.New() end

---Something a routine can wait for.
---@class Engine.WaitInstruction
---@field KeepWaiting boolean # Polled once a frame on the main thread until it returns false; the getter may do work. Read-only.
Engine.WaitInstruction = {}

---Waits for seconds of real time, regardless of the time scale.
---@class Engine.WaitRealSeconds : Engine.WaitInstruction
Engine.WaitRealSeconds = {}

---Waits for seconds of real time, regardless of the time scale.
---@param seconds number
---@return Engine.WaitRealSeconds
function Engine.WaitRealSeconds.New(seconds) end

---Waits for seconds of game time, which stands still while the time scale is 0.
---@class Engine.WaitSeconds : Engine.WaitInstruction
Engine.WaitSeconds = {}

---Waits for seconds of game time, which stands still while the time scale is 0.
---@param seconds number
---@return Engine.WaitSeconds
function Engine.WaitSeconds.New(seconds) end

---How a curve or clip continues beyond its first and last key.
---@enum Engine.WrapMode
Engine.WrapMode = {
  Default = 0,
  Once = 1,
  Loop = 2,
  PingPong = 4,
  ClampForever = 8,
}

---A scratch card. The raw image on its object is the cover, and needs a readable texture, a centred pivot and its native size.
---@class EraseHandler : Engine.Behaviour
---@field eraseFinishEvent (fun())?
---@field mainCamera Engine.Camera? # Converts screen points, unless the canvas is an overlay; by default the main camera.
---@field planeDistance integer # The card's distance from a perspective camera.
---@field fadeSpeed number
---@field eraseColor Color # Painted on the cover while `onlyErase` is off.
---@field onlyErase boolean
EraseHandler = {}

---@param data Engine.EventSystems.PointerEventData
function EraseHandler:OnPointerDown(data) end

---@param data Engine.EventSystems.PointerEventData
function EraseHandler:OnPointerUp(data) end

---@param data Engine.EventSystems.PointerEventData
function EraseHandler:OnDrag(data) end

---Fades the cover out and finishes the card.
---@param speed number
function EraseHandler:FixErase(speed) end

---Brings back the whole cover.
function EraseHandler:ResetShow() end

---Raises an event for each thing that pointer, keyboard or selection do to its object.
---@class EventTriggerListener : Engine.EventSystems.EventTrigger
---@field BeginDragEvent Event # Handlers: `fun(eventData: Engine.EventSystems.PointerEventData)`.
---@field DragEvent Event # Handlers: `fun(eventData: Engine.EventSystems.PointerEventData)`.
---@field DropEvent Event # Handlers: `fun(eventData: Engine.EventSystems.PointerEventData)`.
---@field EndDragEvent Event # Handlers: `fun(eventData: Engine.EventSystems.PointerEventData)`.
---@field PointerClickEvent Event # Handlers: `fun(eventData: Engine.EventSystems.PointerEventData)`.
---@field PointerDownEvent Event # Handlers: `fun(eventData: Engine.EventSystems.PointerEventData)`.
---@field PointerEnterEvent Event # Handlers: `fun(eventData: Engine.EventSystems.PointerEventData)`.
---@field PointerExitEvent Event # Handlers: `fun(eventData: Engine.EventSystems.PointerEventData)`.
---@field PointerUpEvent Event # Handlers: `fun(eventData: Engine.EventSystems.PointerEventData)`.
---@field CancelEvent Event # Handlers: `fun(eventData: Engine.EventSystems.BaseEventData)`.
---@field SelectEvent Event # Handlers: `fun(eventData: Engine.EventSystems.BaseEventData)`.
---@field DeselectEvent Event # Handlers: `fun(eventData: Engine.EventSystems.BaseEventData)`.
---@field UpdateSelectedEvent Event # Handlers: `fun(eventData: Engine.EventSystems.BaseEventData)`.
---@field MoveEvent Event # Handlers: `fun(eventData: Engine.EventSystems.AxisEventData)`.
EventTriggerListener = {}

---@param data Engine.EventSystems.PointerEventData
function EventTriggerListener:OnBeginDrag(data) end

---@param data Engine.EventSystems.PointerEventData
function EventTriggerListener:OnDrag(data) end

---@param data Engine.EventSystems.PointerEventData
function EventTriggerListener:OnDrop(data) end

---@param data Engine.EventSystems.PointerEventData
function EventTriggerListener:OnEndDrag(data) end

---@param data Engine.EventSystems.PointerEventData
function EventTriggerListener:OnPointerClick(data) end

---@param data Engine.EventSystems.PointerEventData
function EventTriggerListener:OnPointerDown(data) end

---@param data Engine.EventSystems.PointerEventData
function EventTriggerListener:OnPointerEnter(data) end

---@param data Engine.EventSystems.PointerEventData
function EventTriggerListener:OnPointerExit(data) end

---@param data Engine.EventSystems.PointerEventData
function EventTriggerListener:OnPointerUp(data) end

---@param data Engine.EventSystems.BaseEventData
function EventTriggerListener:OnCancel(data) end

---@param data Engine.EventSystems.BaseEventData
function EventTriggerListener:OnSelect(data) end

---@param data Engine.EventSystems.BaseEventData
function EventTriggerListener:OnDeselect(data) end

---@param data Engine.EventSystems.BaseEventData
function EventTriggerListener:OnUpdateSelected(data) end

---@param data Engine.EventSystems.AxisEventData
function EventTriggerListener:OnMove(data) end

---@param call (fun(eventData: Engine.EventSystems.PointerEventData))?
function EventTriggerListener:AddBeginDragListener(call) end

---@param call (fun(eventData: Engine.EventSystems.PointerEventData))?
function EventTriggerListener:AddDragListener(call) end

---@param call (fun(eventData: Engine.EventSystems.PointerEventData))?
function EventTriggerListener:AddDropListener(call) end

---@param call (fun(eventData: Engine.EventSystems.PointerEventData))?
function EventTriggerListener:AddEndDragListener(call) end

---@param call (fun(eventData: Engine.EventSystems.PointerEventData))?
function EventTriggerListener:AddPointerClickListener(call) end

---@param call (fun(eventData: Engine.EventSystems.PointerEventData))?
function EventTriggerListener:AddPointerDownListener(call) end

---@param call (fun(eventData: Engine.EventSystems.PointerEventData))?
function EventTriggerListener:AddPointerEnterListener(call) end

---@param call (fun(eventData: Engine.EventSystems.PointerEventData))?
function EventTriggerListener:AddPointerExitListener(call) end

---@param call (fun(eventData: Engine.EventSystems.PointerEventData))?
function EventTriggerListener:AddPointerUpListener(call) end

---@param call (fun(eventData: Engine.EventSystems.BaseEventData))?
function EventTriggerListener:AddCancelListener(call) end

---@param call (fun(eventData: Engine.EventSystems.BaseEventData))?
function EventTriggerListener:AddSelectListener(call) end

---@param call (fun(eventData: Engine.EventSystems.BaseEventData))?
function EventTriggerListener:AddDeselectListener(call) end

---@param call (fun(eventData: Engine.EventSystems.BaseEventData))?
function EventTriggerListener:AddUpdateSelectedListener(call) end

---@param call (fun(eventData: Engine.EventSystems.AxisEventData))?
function EventTriggerListener:AddMoveListener(call) end

---Measures the frame rate over a period and reports it.
---@class FPSSampler : Engine.Behaviour
---@field SamplePeriod number # Seconds.
---@field ThresholdDeltaTime number # A longer frame counts as one of this length, in seconds.
---@field FPSEvent Event # Gets the frames a second of each period. Handlers: `fun(obj: integer)`.
FPSSampler = {}

---A magic circle whose size is given in metres and whose animation is stretched to a duration.
---@class Fazhen : Engine.Behaviour
Fazhen = {}

---@param size_x number
---@param size_y number
function Fazhen:SetSize(size_x, size_y) end

---@param angle number
function Fazhen:SetRotateY(angle) end

---@param speed number
function Fazhen:SetInitSpeed(speed) end

---@param elapse_time number # The seconds that have already passed; legacy animations ignore it.
---@param total_time number # The seconds that the whole animation takes.
function Fazhen:Play(elapse_time, total_time) end

---Draws a particle system as quads of a UI mesh, which is batched, masked and ordered like any other graphic.
---@class Fennix : Engine.UI.MaskableGraphic
---@field Fennix table # The class itself, which scripts may also call `Fennix.Fennix`. Static. Read-only.
---@field ParticleSystem Engine.ParticleSystem?
---@field RenderMode Fennix.FennixRenderMode
Fennix = {}

---How the quads of particles in the UI are oriented.
---@enum Fennix.FennixRenderMode
Fennix.FennixRenderMode = {
  Billboard = 0,
  StreachedBillboard = 1,
}

---A small button that works without the game's scripts: it deletes the download cache and restarts.
---@class FixButtonComponent : Engine.Behaviour
---@field image Engine.Texture? # The button's texture; null hides it.
---@field prefab Engine.GameObject? # The dialog that asks for confirmation.
---@field rect Engine.Rect # The button's rectangle in the reference resolution.
---@field defaultResolution Vector2
---@field Instance FixButtonComponent? # Static.
FixButtonComponent = {}

function FixButtonComponent:Hide() end

function FixButtonComponent:Show() end

function FixButtonComponent:Destory() end

---@param x number
---@param y number
function FixButtonComponent:SetOffset(x, y) end

---Lets the immediate GUI draw in the reference resolution, letterboxed where the aspect ratio differs.
function FixButtonComponent:BeginUIResizing() end

function FixButtonComponent:EndUIResizing() end

---Spring bones: simulates chains of hair and cloth bones by Verlet integration, on top of the animated pose. It does nothing until `InitFlexbone` is called.
---@class Flexbone : Engine.Behaviour
---@field CurRole RoleType
---@field m_BoneRoots List<Engine.Transform?>
---@field m_UpdateRate number # Steps per second; 0 or less is one step per frame.
---@field m_Damping number
---@field m_Elasticity number
---@field m_Stiffness number
---@field m_Inert number # The fraction of the model's own movement that the particles follow rigidly.
---@field m_Radius number
---@field Gravity Vector3 # A displacement per step. The part of it that already acts in the rest pose is left out.
---@field Force Vector3 # A displacement per step, in world space.
---@field m_EndLength number # Adds a virtual particle behind each leaf bone, at this multiple of the bone's length.
---@field m_EndOffset Vector3 # Adds a virtual particle at this offset from each leaf bone, in the model's space.
---@field Colliders List<FlexboneCollider?>
---@field Exclusions List<Engine.Transform?> # Bones that are left out of the chains, with their descendants.
---@field m_FreezeAxis integer
---@field isChuangJue boolean # Selects the bone names of the character creation models.
---@field Damping number
---@field Elasticity number
---@field Stiffness number
---@field Inert number
---@field Radius number
---@field DampingDistrib Engine.AnimationCurve?
---@field ElasticityDistrib Engine.AnimationCurve?
---@field StiffnessDistrib Engine.AnimationCurve?
---@field InertDistrib Engine.AnimationCurve?
---@field RadiusDistrib Engine.AnimationCurve?
Flexbone = {}

---Fades the simulation: lower weights stiffen the chains, and 0 stops them in their rest pose.
---@param w number
function Flexbone:SetWeight(w) end

---@return number
function Flexbone:GetWeight() end

---Sets the tuning values, finds the role's chains, adds the thigh colliders and starts simulating.
---@param roleType RoleType
---@param updateRate number
---@param damping number
---@param elasticity number
---@param stiffness number
---@param inert number
---@param radius number
---@param gravityX number
---@param gravityY number
---@param gravityZ number
---@param forceX number
---@param forceY number
---@param forceZ number
function Flexbone:InitFlexbone(roleType, updateRate, damping, elasticity, stiffness, inert, radius, gravityX, gravityY, gravityZ, forceX, forceY, forceZ) end

---A sphere or capsule that keeps the particles of a `Flexbone` outside or inside it.
---@class FlexboneCollider : Engine.Behaviour
---@field m_Center Vector3
---@field m_Radius number
---@field m_Height number # The capsule's length including both caps; up to twice the radius it is a sphere.
---@field m_Direction integer
---@field m_Bound integer
FlexboneCollider = {}

---Moves a particle to the nearest position that the collider allows.
---@param particlePosition Vector3
---@param particleRadius number
---@return Vector3 particlePosition
function FlexboneCollider:Collide(particlePosition, particleRadius) end

---Bobs its object up and down. All instances move in phase. Scripts read the position at which it rests, except in late updates.
---@class FloatTween : Engine.Behaviour
---@field distance number # The amplitude, in local units.
---@field speed integer # Strokes a second. A change applies the next time an instance is enabled while no other is. Static.
FloatTween = {}

---@param newSpeed integer
function FloatTween.SetSpeed(newSpeed) end

---Places its children in rows like the words of a paragraph. With a lower alignment the rows fill from the bottom.
---@class FlowLayoutGroup : Engine.UI.LayoutGroup
---@field Spacing Vector2 # The gap after each child and between rows. Read-only.
---@field WorkingRowWidth number # The width at which rows wrap while a content size fitter controls the group's width. Read-only.
---@field LastRowWidth number # How much of the last row the latest pass has filled.
FlowLayoutGroup = {}

---Updates `LastRowWidth` for the current children without placing them.
function FlowLayoutGroup:UpdateLayoutHorizontal() end

---Updates `LastRowWidth` and the reported height for the current children without placing them.
function FlowLayoutGroup:UpdateLayoutVertical() end

---Chases a moving target in an arc, as a dropped coin flies to the player. Its curves run over seconds.
---@class FollowTarget : Engine.Behaviour
FollowTarget = {}

---@return FollowTarget
function FollowTarget.New() end

---Starts the chase. The callback runs once, on arrival; the object then keeps following until it is disabled.
---@param target Engine.Transform?
---@param complete? (fun())?
function FollowTarget:Follow(target, complete) end

---Rebuilds the texts of fonts whose atlas was repacked once more, after a second without repacking, and tells the scripts.
---@class FontTextureReBuild : Brennik.Singleton_FontTextureReBuild
FontTextureReBuild = {}

---@return FontTextureReBuild
function FontTextureReBuild.New() end

---Repacking is ignored while this is off.
---@param isOpen boolean
function FontTextureReBuild:SetIsOpen(isOpen) end

---Fonts stay pending while this is off.
---@param isCanRefresh boolean
function FontTextureReBuild:SetCanRefresh(isCanRefresh) end

---The callback gets the name of each refreshed font.
---@param callBack (fun(obj: string))?
function FontTextureReBuild:SetRebuildCallback(callBack) end

function FontTextureReBuild:Update() end

---Forgets the fonts that wait, and the callback; a restart does so by itself.
function FontTextureReBuild:OnGameStop() end

do
---An operation that runs when a cut-scene's timeline reaches its time.
---@class FrameOpera
---@field frame number # Seconds from the start of the timeline.
---@field operaType integer
---@field value number # The speed, code, final scale or command; see `FrameOperaType`.
---@field param1 number # The seconds that scaling in takes.
---@field param2 string? # The pivot of scaling in, as "x,y,z".
---@field param3 number # The minimum scale, or a video's width.
---@field param4 number # The vertical offset of scaling in, or a video's height.
---@field btnEffTime number # The seconds for which a button's click effect shows; 0 stands for the default.
---@field obj Engine.GameObject?
local class = {}
end

Game = {}

---A point of a prefab at which the scripts load an effect; they hear when it is enabled, disabled and destroyed.
---@class Game.GameObjectAttach : SrpEngine.IGameObjectAttach
---@field delayTime number # The real time in seconds between enabling and the report to the scripts.
---@field IsSyncLayer boolean
---@field LoadPriority integer
---@field IsASyncLoad boolean
---@field IsShouReflect boolean # Whether the loaded effect shows in reflections.
---@field Asset AssetID
---@field BundleName string
---@field AssetName string
---@field postEffectHelper Engine.Behaviour # The post effects on whatever is loaded at the point. They may be set before it has arrived. Read-only.
Game.GameObjectAttach = {}

---Scripts call this with the effect that they have loaded and placed below this object.
---@param effect Engine.GameObject?
function Game.GameObjectAttach:OnLoadComplete(effect) end

---Has the scripts drop the effect, or load it again, while the point itself stays enabled.
---@param isDisableEffect boolean
function Game.GameObjectAttach:SetIsDisableEffect(isDisableEffect) end

---@param isDisableEffect boolean
---@param effectOverrideQualityLevel integer
function Game.GameObjectAttach:SetIsSceneOptimize(isDisableEffect, effectOverrideQualityLevel) end

---@return boolean
function Game.GameObjectAttach:IsSceneOptimize() end

---@param isHdTexture boolean
function Game.GameObjectAttach:SetIsHdTexture(isHdTexture) end

---@param isGrey boolean
function Game.GameObjectAttach:SetIsGrey(isGrey) end

---Switches the frozen look, a coloured rim light.
---@param isBinDongColor boolean
---@param color Color
---@param rimIntensity number
---@param rimFresnel number
function Game.GameObjectAttach:SetIsBingDong(isBinDongColor, color, rimIntensity, rimFresnel) end

---@param isMultiColor boolean
---@param color Color
function Game.GameObjectAttach:SetIsMultiColor(isMultiColor, color) end

---@param isEnable boolean
---@param postEffectParam Vector4
function Game.GameObjectAttach:SetIsSpecialGray(isEnable, postEffectParam) end

function Game.GameObjectAttach:ClearAllPostEffect() end

---Names a texture that scripts load for the raw image on its object; they are told when it is enabled, disabled and destroyed.
---@class Game.LoadRawImage : Engine.Behaviour
---@field BundleName string?
---@field AssetName string?
---@field AutoFitNativeSize boolean
---@field AutoUpdateAspectRatio boolean
Game.LoadRawImage = {}

---Shows a texture, which stays the caller's to release. With null, as from a load that has failed, the image is hidden.
---@param texture Engine.Texture?
function Game.LoadRawImage:SetTexture(texture) end

---The indices of the named layers that the game relies on, each looked up once.
---@class GameLayers
---@field Default integer # Static. Read-only.
---@field Walkable integer # Static. Read-only.
---@field Clickable integer # Static. Read-only.
---@field MainRole integer # Static. Read-only.
---@field Role integer # Static. Read-only.
---@field AreaAtmosphere integer # Static. Read-only.
---@field Water integer # Static. Read-only.
---@field WaterSurface integer # Static. Read-only.
---@field BigBuilding integer # Static. Read-only.
---@field SmallBuilding integer # Static. Read-only.
---@field UI3D integer # Static. Read-only.
---@field UI3DEffect integer # Static. Read-only.
---@field UIEffect1 integer # Static. Read-only.
---@field UI3DTerrain integer # Static. Read-only.
---@field UIScene integer # Static. Read-only.
---@field ImportantCulling2 integer # Static. Read-only.
---@field ReceiveShadow integer # Static. Read-only.
---@field CastShadow integer # Static. Read-only.
---@field Invisible integer # Static. Read-only.
---@field TerrainEdit integer # Static. Read-only.
---@field Road integer # Static. Read-only.
---@field AreaType integer # Static. Read-only.
GameLayers = {}

---The persistent root of the client: it boots the game, drives its scripts and restarts it on request.
---@class GameRoot : Engine.Behaviour
---@field Instance GameRoot? # Static. Read-only.
GameRoot = {}

---The address at which the root would ask for a fix now.
---@return string
function GameRoot.GetFixQueryUrl() end

---The time since the start of the program and what the scripts say of their state.
---@return string
function GameRoot:GetDebugTrackback() end

---Stops the game and starts it again in the next frame, with scripts and assets as they are then.
function GameRoot:Restart() end

---Lets the render engine unload what only the old scene has used.
function GameRoot:OnPrepareChangeScene() end

---Closes the script bundles that are held open; the next script that is read opens its own again.
function GameRoot:PruneLuaBundles() end

---@param fileName string
---@param bundleName string
function GameRoot:OverrideLuaBundle(fileName, bundleName) end

---@param path string
---@return boolean
function GameRoot.IsLuaFileExist(path) end

---@param path string
---@return string
function GameRoot.GetAliasResPath(path) end

---Sets which lines reach the console log: all of them in development, else only errors.
---@param isForceClose boolean
function GameRoot:UpdateLogEnable(isForceClose) end

---Caps the short side of the screen resolution, keeping the aspect ratio.
---@param limit integer
function GameRoot:LimitScreenResolution(limit) end

---Compiles the collection's variants of the material's shader, once for each shader.
---@param collection Engine.ShaderVariantCollection?
---@param material Engine.Material?
function GameRoot:WarmShader(collection, material) end

---@param userID string
function GameRoot:SetCrashUserID(userID) end

---@param sceneID integer
function GameRoot:SetCrashSceneID(sceneID) end

---@return FPSSampler
function GameRoot:GetFPSSampler() end

---@return integer
function GameRoot:DebugClientVersion() end

---@return boolean
function GameRoot.IsUseAndroid64() end

---@return boolean
function GameRoot.IsNewLuaBinding() end

---@return boolean
function GameRoot.IsSrpNetClient() end

---@return integer
function GameRoot.GetEditorTimeStamp() end

---@param value boolean
function GameRoot.SetIsCollectGraphicMem(value) end

---@param value boolean
function GameRoot.SetIsLowMemColllect(value) end

function GameRoot:GameRealExit() end

---@param note string
---@param level string
function GameRoot.AddLuaWarning(note, level) end

---An image effect for the built-in camera path: an iterated separable blur at reduced resolution.
---@class GaussianBlur : Engine.Behaviour
---@field shader Engine.Shader? # Lets a scene bring a shader of the blur's name along; the material finds it by that name.
---@field BlurRadius number # In texels of the reduced image.
---@field downSample integer # How often the size is halved.
---@field iteration integer
---@field _Material Engine.Material? # Created on first use; null without the shader. Read-only.
GaussianBlur = {}

---The argument of every gesture event. Positions are screen pixels from the lower left.
---@class Gesture
---@field FingerIndex integer # The left mouse button is finger 0.
---@field StartPosition Vector2
---@field Position Vector2 # Where the finger is; for a pinch, the middle between both.
---@field SwipeVector Vector2 # How far the finger has moved in this frame.
---@field PinchDelta number # The change of the distance between two fingers in this frame; positive when they spread.
---@field IsOverUi boolean # Whether the finger came down on a UI raycast target; for a pinch, whether one of both did or the mouse wheel was turned over one.
---@field Direction Gesture.SwipeDirection # Read-only.
Gesture = {}

---A finger on the screen, or the mouse with its left button held, as the gesture recogniser tracks it.
---@class Gesture.Finger
---@field Index integer # Read-only.
---@field StartPosition Vector2 # Read-only.
---@field Position Vector2 # Read-only.
---@field IsOverUi boolean # Whether the finger came down on a UI raycast target. Read-only.
Gesture.Finger = {}

---The main direction from where a finger came down to where it is.
---@enum Gesture.SwipeDirection
Gesture.SwipeDirection = {
  None = 0,
  Left = 1,
  Right = 2,
  Up = 3,
  Down = 4,
}

---The process-wide gesture events. They are raised with or without an instance in the scene; the first instance supplies the settings, and disabling it turns gestures off.
---@class GestureManager : Engine.Behaviour
---@field Instance GestureManager? # The instance whose settings apply, or null. Static. Read-only.
---@field Fingers List<Gesture.Finger> # The fingers that are down, in the order in which they came. Static. Read-only.
---@field SwipeTolerance number # How many pixels a finger has to move before it swipes and no longer taps.
---@field RecognizeOverUi boolean # Lets fingers that come down on the UI tap, swipe and pinch. They always raise the touch events.
---@field TouchStart Event # Static. Handlers: `fun(obj: Gesture)`.
---@field TouchDown Event # Raised in every frame for each finger that is held. Static. Handlers: `fun(obj: Gesture)`.
---@field TouchUp Event # Static. Handlers: `fun(obj: Gesture)`.
---@field SimpleTap Event # A finger was lifted without having moved. Static. Handlers: `fun(obj: Gesture)`.
---@field SwipeStart Event # Static. Handlers: `fun(obj: Gesture)`.
---@field Swipe Event # Raised in every frame of a swipe, also while the finger rests. Static. Handlers: `fun(obj: Gesture)`.
---@field SwipeEnd Event # Static. Handlers: `fun(obj: Gesture)`.
---@field Pinch Event # Two fingers changed their distance, or the mouse wheel turned. Static. Handlers: `fun(obj: Gesture)`.
---@field Cancel Event # A finger is gone without having been lifted, as when the window loses the focus; no other event follows for it. Static. Handlers: `fun(obj: Gesture)`.
GestureManager = {}

---Returns the instance, on a new object if there isn't one.
---@return GestureManager
function GestureManager.FindOrCreate() end

---The logic grid of a map: a ground type for each cell, an overlay of cells blocked at run time, and path finding over both. All coordinates are cells.
---@class GridFindWay
---@field BlockCellTypes List<integer> # The ground types that nobody walks on. Static. Read-only.
---@field Width integer # Read-only.
---@field Height integer # Read-only.
GridFindWay = {}

---Reserves memory for a map. Every cell lies outside the grid until `LoadData`.
---@param width integer
---@param height integer
---@return GridFindWay
function GridFindWay.New(width, height) end

---Replaces the map with one in the `GroundGridFormat` and clears the overlay. After an error the old map is still whole.
---@param width integer
---@param height integer
---@param mask string
function GridFindWay:LoadData(width, height, mask) end

---@param x integer
---@param y integer
---@return boolean
function GridFindWay:InBoundary(x, y) end

---@param x integer
---@param y integer
---@param ignoreHighArea? boolean
---@param ignoreBlock? boolean
---@return boolean
function GridFindWay:IsBlock(x, y, ignoreHighArea, ignoreBlock) end

---Cells outside the grid are walkable, and those blocked in the overlay are blocks.
---@param x integer
---@param y integer
---@return GroundType
function GridFindWay:GetCellType(x, y) end

---@param x integer
---@param y integer
---@param type GroundType
---@return boolean
function GridFindWay:IsCellType(x, y, type) end

---@param x integer
---@param y integer
---@param cell_type? integer
---@return boolean
function GridFindWay:GetCellTypeIsSame(x, y, cell_type) end

---@param x integer
---@param y integer
---@return boolean
function GridFindWay:IsWaterWay(x, y) end

---@param x integer
---@param y integer
---@return boolean
function GridFindWay:IsObstacleWay(x, y) end

---@param x integer
---@param y integer
---@return boolean
function GridFindWay:IsWaterRipple(x, y) end

---@param x integer
---@param y integer
---@return boolean
function GridFindWay:IsTunnelArea(x, y) end

---@param x integer
---@param y integer
---@return boolean
function GridFindWay:IsBorder(x, y) end

---@param x integer
---@param y integer
---@return boolean
function GridFindWay:IsInSafeArea(x, y) end

---@param x integer
---@param y integer
---@return boolean
function GridFindWay:IsHighArea(x, y) end

---Blocks a cell in the overlay, whatever the type. Cells outside the grid are ignored.
---@param x integer
---@param y integer
---@param cell_type? integer
function GridFindWay:SetBlock(x, y, cell_type) end

---@param x integer
---@param y integer
function GridFindWay:RevertBlock(x, y) end

---@param x integer
---@param y integer
---@param targetX integer
---@param targetY integer
---@param ignoreHighArea? boolean
---@param ignoreBlock? boolean
---@return boolean
function GridFindWay:IsWayLine(x, y, targetX, targetY, ignoreHighArea, ignoreBlock) end

---The last free cell on the line to the end, which is the end itself if the line is clear.
---@param x integer
---@param y integer
---@param endX integer
---@param endY integer
---@param targetX integer
---@param targetY integer
---@param ignoreHighArea? boolean
---@param ignoreBlock? boolean
---@return integer targetX
---@return integer targetY
function GridFindWay:GetLineEndXY(x, y, endX, endY, targetX, targetY, ignoreHighArea, ignoreBlock) end

---The first free cell on the line from the end back to (x, y); the end if there is no such cell.
---@param x integer
---@param y integer
---@param endX integer
---@param endY integer
---@param targetX integer
---@param targetY integer
---@param ignoreHighArea? boolean
---@param ignoreBlock? boolean
---@return integer targetX
---@return integer targetY
function GridFindWay:GetLineEndXY2(x, y, endX, endY, targetX, targetY, ignoreHighArea, ignoreBlock) end

---Like `GetLineEndXY2`, with the cell's Manhattan distance from the end. The range doesn't limit it: a nearer cell would be blocked.
---@param x integer
---@param y integer
---@param endX integer
---@param endY integer
---@param range number
---@return integer targetX
---@return integer targetY
---@return integer targetRange
function GridFindWay:GetTargetXY(x, y, endX, endY, range) end

---The nearest cell within a Manhattan distance that is neither blocked nor a high area; else (x, y).
---@param x integer
---@param y integer
---@param range integer
---@return boolean
---@return integer outX
---@return integer outY
function GridFindWay:FindNearestUnblocked(x, y, range) end

---The nearest cell within a Manhattan distance that a search may use; else (x, y).
---@param x integer
---@param y integer
---@param range integer
---@return integer out_x
---@return integer out_y
function GridFindWay:FindNearestValidPoint(x, y, range) end

---Searches for a shortest path; `GenerateInflexPoints` then turns it into waypoints.
---@param startX integer
---@param startY integer
---@param endX integer
---@param endY integer
---@param ignoreHighArea? boolean
---@param ignoreBlock? boolean
---@return boolean # False if start and end are the same cell, if either is blocked or outside, or if they aren't connected.
function GridFindWay:FindWay(startX, startY, endX, endY, ignoreHighArea, ignoreBlock) end

---Reduces the path of the last search to the cells at which a straight walk must turn. After a failed search there are no waypoints.
---@param ignoreHighArea? boolean
---@param ignoreBlock? boolean
function GridFindWay:GenerateInflexPoints(ignoreHighArea, ignoreBlock) end

---@return integer
function GridFindWay:GetPathLenth() end

---A waypoint: 0 is the first one after the start, and the last one is the end.
---@param index integer
---@return integer x
---@return integer y
function GridFindWay:GetPathPoint(index) end

do
---The coordinates of a cell of the logic grid.
---@class GridPoint
---@field X integer
---@field Y integer
local class = {}

---The coordinates of a cell of the logic grid.
---@param X integer
---@param Y integer
---@return GridPoint
function class.New(X, Y) end
end

---The kind of ground in a cell of the logic grid. The values are the bytes of the grid format and are shared with the game server.
---@enum GroundType
GroundType = {
  Block = 0,
  Walkable = 1,
  Safety = 2,
  ObstacleWay = 3,
  Water = 4,
  Road = 5,
  WaterRipple = 6,
  Tunnel = 7,
  Border = 8,
  HighArea = 9,
  SafetyAttack = 10,
}

---Dims the screen for a tutorial step, but for a spotlight that closes in on one UI element.
---@class GuideMask : Engine.Behaviour
---@field Instance GuideMask? # The mask that was created last. Static.
---@field ChangeSpeed number # How fast the radius shrinks at first.
---@field Acceleration number # Multiplies the speed in each frame of the final approach.
---@field waitTime number # Real seconds before the spotlight starts to close.
---@field uiRect Engine.RectTransform? # The element to highlight.
---@field cam Engine.Camera? # The camera that renders the UI.
---@field rootRect Engine.RectTransform? # The full-screen rectangle that the mask covers.
GuideMask = {}

---Opens the spotlight fully and closes it on `uiRect`.
function GuideMask:DoChangeEffect() end

---Translates texts into the player's language. Without a catalog, and for what a catalog lacks, the source string is returned.
---@class I18N
---@field Language Engine.SystemLanguage # Setting another one loads its catalog and then tells the listeners. Static.
---@field Catalog Engine.DataAsset? # Says which catalog serves which language. Set it before the language. Static.
I18N = {}

---@param action fun()
---@return any # The listener's handle for `UnlistenLanguageChanged`.
function I18N.ListenLanguageChanged(action) end

---@param handle any
function I18N.UnlistenLanguageChanged(handle) end

---Replaces the current catalog with a compiled gettext catalog. One that can't be read throws and changes nothing. What is shown already follows with the next change of language.
---@param bytes string
function I18N.LoadMO(bytes) end

---@param text string
---@return string # Null for null, such as an empty cell of a data table.
---@overload fun(text: string, ...: any): string
function I18N.GetString(text) end

---@param text string # The singular source string.
---@param pluralText string # The plural source string.
---@param n integer # How many there are.
---@return string
---@overload fun(text: string, pluralText: string, n: integer, ...: any): string
function I18N.GetPluralString(text, pluralText, n) end

---@param context string # Disambiguates identical source strings; may be empty.
---@param text string # The source string.
---@return string
---@overload fun(context: string, text: string, ...: any): string
function I18N.GetParticularString(context, text) end

---@param context string
---@param text string
---@param pluralText string
---@param n integer
---@return string
---@overload fun(context: string, text: string, pluralText: string, n: integer, ...: any): string
function I18N.GetParticularPluralString(context, text, pluralText, n) end

---Lets the user take or choose a photo.
---@class ImagePicker
ImagePicker = {}

---@param pickSize integer # The maximum width of the image, in pixels.
---@param scaleSize integer # The maximum width of its thumbnail, in pixels.
---@param complete (fun(arg1: string?, arg2: string?))? # Gets the paths of both.
function ImagePicker.PickFromCamera(pickSize, scaleSize, complete) end

---@param pickSize integer # The maximum width of the image, in pixels.
---@param scaleSize integer # The maximum width of its thumbnail, in pixels.
---@param complete (fun(arg1: string?, arg2: string?))? # Gets the paths of both.
function ImagePicker.PickFromPhoto(pickSize, scaleSize, complete) end

---The device's photo library.
---@class ImageTool
ImageTool = {}

---Whether the user lets the game use the library.
---@return boolean
function ImageTool.IsPhotoPurview() end

---@param callBack (fun(arg1: boolean, arg2: string))?
function ImageTool.RequestPhotoPurview(callBack) end

---@param filePath string
---@param callBack (fun(arg1: boolean, arg2: string))?
function ImageTool.AddToPhoto(filePath, callBack) end

---Spreads instantiation over frames; those with a higher priority come first.
---@class InstantiateQueue
---@field Global InstantiateQueue? # A queue that scripts share. Static.
---@field InstantiateCountPerFrame integer
InstantiateQueue = {}

---@return InstantiateQueue
function InstantiateQueue.New() end

---Blanks the game's UI for a presentation to store reviewers and passes its messages on to the scripts.
---@class IosAuditMgr
IosAuditMgr = {}

---@return IosAuditMgr
function IosAuditMgr.New() end

---Has no effect, like `SendMsgToAuditUI`: only the iOS client has the native screens.
function IosAuditMgr.Startup() end

---@param jsonMsg string
function IosAuditMgr.SendMsgToAuditUI(jsonMsg) end

function IosAuditMgr.SwitchToIosAuditUI() end

---@param callback (fun(obj: string))?
function IosAuditMgr.BindMsgCallback(callback) end

---Shows a model's effects only while the model is displayed in the UI.
---@class LimitSceneEffects : Engine.Behaviour
LimitSceneEffects = {}

---A cell of a `RecyclingList` that a script function refreshes.
---@class ListViewCell : ScrollList.RecyclingCell
---@field refreshCell (fun())?
ListViewCell = {}

---A data source for a `RecyclingList` whose every answer comes from a script function.
---@class ListViewDelegate
---@field numberOfCellsDel (fun(): integer)?
---@field cellViewSizeDel (fun(dataIndex: integer): integer)?
---@field cellViewDel (fun(scroller: ScrollList.RecyclingList, dataIndex: integer, cellIndex: integer): ScrollList.RecyclingCell?)?
ListViewDelegate = {}

---@return ListViewDelegate
function ListViewDelegate.New() end

---@param scroller ScrollList.RecyclingList?
---@return integer
function ListViewDelegate:GetNumberOfCells(scroller) end

---@param scroller ScrollList.RecyclingList?
---@param dataIndex integer
---@return number
function ListViewDelegate:GetCellViewSize(scroller, dataIndex) end

---@param scroller ScrollList.RecyclingList
---@param dataIndex integer
---@param cellIndex integer
---@return ScrollList.RecyclingCell?
function ListViewDelegate:GetCellView(scroller, dataIndex, cellIndex) end

---Pages the `RecyclingList` on its object. Jumps are reported when they have finished.
---@class ListViewPageScroll : Engine.Behaviour
---@field JumpToPageEvent Event # Raised for each page jump. Handlers: `fun()`.
ListViewPageScroll = {}

---@param page integer
function ListViewPageScroll:JumpToPageImmidate(page) end

---Sets a function that is given the distance of each page-turning drag, negative towards the next page, and vetoes the turn by returning false.
---@param check (fun(arg: number): boolean)?
function ListViewPageScroll:SetChangeAction(check) end

---Starts an animated jump; a page that doesn't exist is ignored.
---@param page integer
function ListViewPageScroll:JumpToPage(page) end

---The page that was last asked for, even while the jump is under way.
---@return integer
function ListViewPageScroll:GetNowPage() end

---@param count integer
function ListViewPageScroll:SetPageCellNumBer(count) end

---@param count integer
function ListViewPageScroll:SetPageCount(count) end

---@param data Engine.EventSystems.PointerEventData
function ListViewPageScroll:OnBeginDrag(data) end

---@param data Engine.EventSystems.PointerEventData
function ListViewPageScroll:OnEndDrag(data) end

---Pages the `ListView` on its object. Jumps are reported when they start.
---@class ListViewPageScroll2 : Engine.Behaviour
---@field JumpToPageEvent Event # Raised for each page jump. Handlers: `fun()`.
ListViewPageScroll2 = {}

---@param page integer
function ListViewPageScroll2:JumpToPageImmidate(page) end

---@param page integer
function ListViewPageScroll2:JumpToPageImmidateWithoutToggle(page) end

---Starts an animated jump; a page that doesn't exist is ignored.
---@param page integer
function ListViewPageScroll2:JumpToPage(page) end

---The page that was last asked for, even while the jump is under way.
---@return integer
function ListViewPageScroll2:GetNowPage() end

---@param count integer
function ListViewPageScroll2:SetPageCellNumBer(count) end

---@param count integer
function ListViewPageScroll2:SetPageCount(count) end

---@param data Engine.EventSystems.PointerEventData
function ListViewPageScroll2:OnBeginDrag(data) end

---@param data Engine.EventSystems.PointerEventData
function ListViewPageScroll2:OnEndDrag(data) end

---Feeds the `RecyclingList` on its object with instances of one prefab, which a script function fills.
---@class ListViewSimpleDelegate : Engine.Behaviour
---@field CellPrefab ListViewCell?
---@field NumberOfCellsDel (fun(): integer)?
---@field CellSizeDel (fun(dataIndex: integer): integer)? # Without this callback, or when it fails, cells have the prefab's size.
---@field CellRefreshDel (fun(cell: ListViewCell, dataIndex: integer, cellIndex: integer))?
ListViewSimpleDelegate = {}

---@param list ScrollList.RecyclingList?
---@return integer
function ListViewSimpleDelegate:GetNumberOfCells(list) end

---@param list ScrollList.RecyclingList?
---@param dataIndex integer
---@return number
function ListViewSimpleDelegate:GetCellViewSize(list, dataIndex) end

---@param list ScrollList.RecyclingList
---@param dataIndex integer
---@param cellIndex integer
---@return ScrollList.RecyclingCell?
function ListViewSimpleDelegate:GetCellView(list, dataIndex, cellIndex) end

---A new instance of the prefab, for scripts that build cells themselves.
---@return ListViewCell
function ListViewSimpleDelegate:CreateCell() end

---Calls a script function when another 2D collider enters the trigger collider on its object.
---@class ListenTrigger : Engine.Behaviour
---@field triggerenter (fun(other: Engine.GameObject))?
ListenTrigger = {}

---Holds the loaders that scripts provide, and hands the one in force to scene LOD and actor LOD.
---@class Loaders
---@field Instance Loaders # Static. Read-only.
Loaders = {}

---A new holder replaces `Instance`.
---@return Loaders
function Loaders.New() end

---Hands out the loader again, since the modules drop it when they are disposed.
function Loaders:Initialize() end

---Forgets the scripts' loaders, whose functions don't survive a restart.
function Loaders:Dispose() end

---@return boolean
function Loaders:IsABMode() end

---The next session number of any loader.
---@return integer
function Loaders:IncSession() end

---@param isAbMode boolean
function Loaders:SetIsABMode(isAbMode) end

---@param loader SrpEngine.Modules.IAssetLoader?
function Loaders:SetEditorLoader(loader) end

---Sets the general loader, which serves wherever no other is set.
---@param loader SrpEngine.Modules.IAssetLoader?
function Loaders:SetABLoader(loader) end

---@param loader SrpEngine.Modules.IAssetLoader?
function Loaders:SetLodLoader(loader) end

---Messages that the device shows at a set time, also while the game doesn't run.
---@class LocalNotification
LocalNotification = {}

---@param id integer # Chosen by the game, to cancel it.
---@param triggerAtMillis integer # Milliseconds since 1970.
---@param title string # The first line.
---@param message string # The text below.
function LocalNotification.SendNotification(id, triggerAtMillis, title, message) end

---@param id integer # Chosen by the game, to cancel it.
---@param triggerAtMillis integer # Milliseconds since 1970.
---@param repeatInterval LocalNotification.CalendarUnit
---@param title string # The first line.
---@param message string # The text below.
function LocalNotification.SendRepeatingNotification(id, triggerAtMillis, repeatInterval, title, message) end

---@param id integer
function LocalNotification.CancelNotification(id) end

---Cancels all up to an id.
---@param maxID integer
function LocalNotification.CancelAllNotifications(maxID) end

---How often a notification comes again; the numbers are fixed.
---@enum LocalNotification.CalendarUnit
LocalNotification.CalendarUnit = {
  Era = 0,
  Year = 1,
  Month = 2,
  Day = 3,
  Hour = 4,
  Minute = 5,
  Second = 6,
  Week = 7,
  ---A quarter of an hour.
  Quarter = 8,
}

---Keeps an object upright at a fixed heading, however its parent turns.
---@class LockRotation : Engine.Behaviour
LockRotation = {}

---Sets the transform whose turning is cancelled; null releases the lock.
---@param transform Engine.Transform?
function LockRotation:SetParentTransform(transform) end

---@param y number
function LockRotation:SetOffY(y) end

---The console log: every part of the program writes here, from any thread.
---@class Log
Log = {}

---@param message string
---@param context? Engine.EngineObject?
function Log.Info(message, context) end

---@param message string
---@param context? Engine.EngineObject?
function Log.Warning(message, context) end

---@param message string
---@param context? Engine.EngineObject?
function Log.Error(message, context) end

---Turns the scroll view on its object into an endless strip of equal items. A fixed set of items is moved from one end of the strip to the other as the view scrolls, and a script function fills each moved item for its new logical index.
---@class LoopScrollView : Engine.Behaviour
---@field isVertical boolean
---@field childItemPrefab Engine.GameObject?
---@field loopRoot Engine.GameObject? # The items' parent inside the scroll view's content; it is created if it is missing.
---@field flushAction (fun(arg1: Engine.GameObject, arg2: integer))? # Fills an item for a logical index.
---@field childCount integer
---@field showChildCount integer
---@field moveDistance number # The strip's length minus the viewport's.
---@field firstGoIndex integer # The logical index of the strip's first item, which may be negative.
---@field goLinkedList any # The items in strip order.
---@field isPage boolean # Snaps to whole items after a fling.
---@field snapTweenTime number
---@field startSnapSpeed number # The speed, in units per second, below which a fling starts to snap.
---@field drapping boolean # Whether a drag is in progress.
LoopScrollView = {}

---@return number
function LoopScrollView:GetChildSize() end

---@return number
function LoopScrollView:GetViewSize() end

---Sets `flushAction`, replacing any earlier one.
---@param action (fun(arg1: Engine.GameObject, arg2: integer))?
function LoopScrollView:AddFlushListener(action) end

---Fills every item again, from the front.
function LoopScrollView:FlushAllChild() end

---The step from one item to the next, in normalised scroll units.
---@return number
function LoopScrollView:GetSingleChildNormalizePos() end

---@return number
function LoopScrollView:GetNearestPagePos() end

---Animates the view by whole items, and snaps once the last overlapping move has finished.
---@param stepCount? integer
---@param duration? number
---@param callback? (fun())?
function LoopScrollView:Move(stepCount, duration, callback) end

---Animates to the nearest whole item, if `isPage` is set.
function LoopScrollView:Snap() end

---@param data Engine.EventSystems.PointerEventData
function LoopScrollView:OnBeginDrag(data) end

---@param data Engine.EventSystems.PointerEventData
function LoopScrollView:OnEndDrag(data) end

---The output of the script console, to which scripts append their answers.
---@class LuaConsole
---@field szContent string # Static.
LuaConsole = {}

---@param text string
function LuaConsole.SendLuaCmdToHost(text) end

---Profiler markers that scripts may set; nothing listens to them in a shipped client.
---@class LuaProfile
LuaProfile = {}

---@return LuaProfile
function LuaProfile.New() end

---@param flag string
function LuaProfile.AddProfileBeginSample(flag) end

function LuaProfile.AddProfileEndSample() end

---Unsigned 64-bit integers for scripts, whose own numbers are too small: eight bytes, little-endian.
---@class LuaUInt64
LuaUInt64 = {}

---@return LuaUInt64
function LuaUInt64.New() end

---@param high integer
---@param low integer
---@return string
function LuaUInt64.Make(high, low) end

---Zero for a string that is not a number.
---@param text string
---@return string
function LuaUInt64.FromString(text) end

---@param value number
---@return string
function LuaUInt64.FromDouble(value) end

---@param value integer
---@return string
function LuaUInt64.UInt64ToBytes(value) end

---@param bytes string
---@return integer
function LuaUInt64.BytesToUInt64(bytes) end

---@param bytes string
---@return number
function LuaUInt64.ToDouble(bytes) end

---@param bytes string
---@return string
function LuaUInt64.ToString(bytes) end

---@param a string
---@param b string
---@return string
function LuaUInt64.And(a, b) end

---@param a string
---@param b string
---@return string
function LuaUInt64.Or(a, b) end

---@param a string
---@param b string
---@return string
function LuaUInt64.Xor(a, b) end

---@param value integer
---@param count integer
---@return number
function LuaUInt64.RShift(value, count) end

---@param value integer
---@param count integer
---@return number
function LuaUInt64.LShift(value, count) end

---@param a integer
---@param b integer
---@return number
function LuaUInt64.DAnd(a, b) end

---@param high integer
---@param low integer
---@return number
function LuaUInt64.LongLongToLuaNumber(high, low) end

---The first four bytes of MD5 digests as a number. For checksums, not for security.
---@class MD5
MD5 = {}

---The digest of a text or of any other bytes.
---@param data string
---@return integer
function MD5.GetMD5FromString(data) end

---@param filePath string
---@return integer
function MD5.GetMD5FromFile(filePath) end

---MD5 digests as hex strings, which servers expect in URLs.
---@class MD52
MD52 = {}

---The digest of a text or of any other bytes.
---@param data string
---@return string # 32 hexadecimal digits in lower case.
function MD52.GetMD5(data) end

---Gives renderers material instances of their own, and remembers the shared materials so that they can be put back.
---@class MaterialMgr : Brennik.Singleton_MaterialMgr
MaterialMgr = {}

---@return MaterialMgr
function MaterialMgr.New() end

---@param material Engine.Material?
---@return boolean
function MaterialMgr.IsRoleMaterial(material) end

---@param material Engine.Material?
---@return boolean
function MaterialMgr.IsEffectMaterial(material) end

---@param material Engine.Material?
---@return boolean
function MaterialMgr.IsMapMaterial(material) end

---The renderer's own material instances, which the first call creates.
---@param renderer Engine.Renderer?
---@return List<Engine.Material>
function MaterialMgr:GetClonedMaterials(renderer) end

---@param renderer Engine.Renderer?
---@return List<Engine.Material>
function MaterialMgr:GetSharedMaterials(renderer) end

---Assigns shared materials and destroys the renderer's instances.
---@param renderer Engine.Renderer?
---@param sharedMaterials Engine.Material[]|List<Engine.Material>
function MaterialMgr:SetSharedMaterials(renderer, sharedMaterials) end

---Puts the remembered shared materials back, which discards every change made to the instances.
---@param renderer Engine.Renderer?
function MaterialMgr:ResumeSharedMaterials(renderer) end

---Resets the keywords and render queues of the instances, but keeps their other values.
---@param renderer Engine.Renderer?
function MaterialMgr:ResumeMaterialsKeywordsAndRenderQueue(renderer) end

---Exempts the materials of a shader from post effects, overlays and other changes to whole models.
---@param name string
function MaterialMgr:AddShaderFilter(name) end

---@param name string
function MaterialMgr:DelShaderFilter(name) end

---@param name string
---@return boolean
function MaterialMgr:IsFilterShader(name) end

---@return boolean
function MaterialMgr:IsNeedSyncMaterial() end

---@return boolean
function MaterialMgr:IsArtEdit() end

---@param renderer Engine.Renderer?
---@param excludeKeywords string[]|List<string>?
---@param excludeProperties string[]|List<string>?
function MaterialMgr:RegisterSyncMaterials(renderer, excludeKeywords, excludeProperties) end

---@param renderer Engine.Renderer?
function MaterialMgr:UnRegisterSyncMaterials(renderer) end

---Has nothing to set up: the tables fill as renderers ask for instances.
function MaterialMgr:OnGameStartup() end

---Forgets one destroyed renderer a frame, and destroys its instances.
function MaterialMgr:Update() end

---Forgets all renderers; a restart does so by itself.
function MaterialMgr:OnGameStop() end

---Swaps a renderer's materials for one of several sets.
---@class MaterialSwitcher : Engine.Behaviour
MaterialSwitcher = {}

---Does nothing if there is no such set.
---@param index integer
---@overload fun(self: MaterialSwitcher, name: string)
function MaterialSwitcher:Switch(index) end

---Shows a sprite in the world through the mesh renderer on its object. All instances share one material.
---@class MeshSprite : Engine.Behaviour
---@field sprite Engine.Sprite?
MeshSprite = {}

---Gives the mesh filter a new mesh of the sprite's outline; without a sprite it keeps its mesh.
function MeshSprite:GenerateFilter() end

---The orthographic camera that a map's minimap was taken with; converts between the world and the minimap.
---@class MinimapCamera : Engine.Behaviour
---@field Instance MinimapCamera? # Static. Read-only.
---@field MapTexture Engine.Texture2D?
---@field MapTextureWidth integer # Read-only.
---@field MapTextureHeight integer # Read-only.
MinimapCamera = {}

---The minimap's centre is (0, 0), and the view's edges are at ±0.5.
---@param pos Vector3
---@return Vector2
function MinimapCamera:TransformWorldToUV(pos) end

---The world position, at height 0.
---@param uv Vector2
---@return Vector3
function MinimapCamera:TransformUVToWorld(uv) end

---Biases the mip selection of textures while it is enabled. The textures are shared, so this affects all their users.
---@class MipmapControl : Engine.Behaviour
MipmapControl = {}

---An image effect for the built-in camera path that draws with one material: blur or bloom, colour lookup, image filters, chromatic aberration and vignette.
---@class MobilePostProcessing : Engine.Behaviour
MobilePostProcessing = {}

---Moves a model in straight lines to the points that scripts give it and turns it, in unscaled time, keeping it on the ground of its walkable level. Callbacks get 0 when a move or turn was stopped, 1 when it is complete, and 2 when a step is too high.
---@class MoveableObject : Engine.Behaviour
---@field isWalkFree boolean # Kept for the scripts.
---@field checkBuilding boolean # Kept for the scripts.
---@field visibleChangeCallBack (fun(obj: boolean))? # Called after each change of visibility.
---@field enableQingGong boolean # Allows light-body flight. Without it the jump members do nothing and moves follow the ground over any step.
---@field heightDifference number # The height in metres of a step that ends a move, or that a model falls down, while light-body flight is allowed. Static.
---@field IsOnGround boolean # False during a jump or fall, when moves, turns and placements are ignored. Read-only.
---@field EnableCulling boolean # Without culling the model counts as visible. Disabling the component switches it on again.
---@field gridType integer # The `GroundType` under the model. It is looked up once for each position. Read-only.
---@field CheckWater boolean # Whether the model watches for water while it is on the ground.
---@field WaterHeight number # Kept for the scripts. A change repeats the check for water.
---@field IsInWater boolean # Read-only.
---@field IsFly boolean # Whether the model hovers at `SetFlyHeight`, which starts at the least height above the ground.
---@field SetFlyHeight number # The world height at which the model hovers.
---@field MinFlyHeight number # The least height above walkable ground while hovering.
---@field MaxFlyHeight number # Kept for the scripts, which apply it.
---@field IsLimitHeight boolean
---@field LimitHeight number # The least ground height while `IsLimitHeight` is on.
---@field JumpHorizonSpeed number # The forward speed while falling, in metres per second.
---@field _levelToNavHeight List<number> # The heights of the navigation planes of levels 0 and 1. Static. Read-only.
MoveableObject = {}

---@param x number
---@param y number
---@param z number
---@param speed number
---@overload fun(self: MoveableObject, target: Vector3, speed: number)
function MoveableObject:MoveTo(x, y, z, speed) end

---@param speed number
function MoveableObject:SetSpeed(speed) end

---Calls back even if no move was running.
function MoveableObject:StopMove() end

---Turns about the vertical axis towards a point. The speed is the fraction of the remaining angle per second.
---@param x number
---@param y number
---@param z number
---@param speed number
---@param isImmediately? boolean
---@overload fun(self: MoveableObject, target: Vector3, speed: number, isImmediately?: boolean)
function MoveableObject:RotateTo(x, y, z, speed, isImmediately) end

function MoveableObject:StopRotate() end

---@param callback (fun(obj: integer))?
function MoveableObject:SetMoveCallback(callback) end

---@param callback (fun(obj: integer))?
function MoveableObject:SetRotateCallback(callback) end

---Puts the model on the ground at a point.
---@param x number
---@param y number
---@param z number
---@overload fun(self: MoveableObject, position: Vector3)
function MoveableObject:SetPosition(x, y, z) end

---@param x number
---@param y number
---@param z number
---@overload fun(self: MoveableObject, rotation: Quaternion)
function MoveableObject:SetRotation(x, y, z) end

---Adds degrees to the Euler angles.
---@param x number
---@param y number
---@param z number
---@overload fun(self: MoveableObject, offset: Vector3)
function MoveableObject:SetRotationOffset(x, y, z) end

---Sets the pitch, keeps the yaw and clears the roll.
---@param x number
function MoveableObject:SetRotationX(x) end

---Sets what is added to every position at which the model is placed.
---@param offset Vector3
function MoveableObject:SetOffset(offset) end

---@return Vector3
function MoveableObject:GetOffset() end

---Readies a pooled model for its next use. Speeds, limits of flight, the level and the culling handle stay.
function MoveableObject:Clear() end

---Sets the extents of the culling box and centres it on the model. The box doesn't follow the model by itself.
---@param x number
---@param y number
---@param z number
function MoveableObject:SetCullingBounds(x, y, z) end

---@return boolean
function MoveableObject:IsBlock() end

---@return boolean
function MoveableObject:IsWalkable() end

---@return boolean
function MoveableObject:IsSafety() end

---@return boolean
function MoveableObject:IsObstacleWay() end

---@return boolean
function MoveableObject:IsWater() end

---@return boolean
function MoveableObject:IsWaterRipple() end

---@return boolean
function MoveableObject:IsHighArea() end

---@return boolean
function MoveableObject:IsSafetyAttackArea() end

---@param level integer
function MoveableObject:SetGroundLevel(level) end

---@param height number
function MoveableObject:SetHeightLimit(height) end

function MoveableObject:ResetHeightLimit() end

---Lets a height query at the same point and layers as the last one reuse its result.
---@param on boolean
function MoveableObject:SetIsRaycastOptimize(on) end

---The callback is told the present state at once, and each change afterwards.
---@param callback (fun(obj: boolean))?
function MoveableObject:SetEnterWaterCallBack(callback) end

---@param offset Vector3
function MoveableObject:SetFlyOffset(offset) end

---The point on the ground of the model's level above or below a point; the point itself where there is no ground. It also checks the model's own place for water.
---@param position Vector3
---@return Vector3
function MoveableObject:FixToGround(position) end

---The highest surface of a layer at a point, where zero stands for the model's position; negative infinity if there is no surface.
---@param layer integer
---@param position? Vector3
---@return number
function MoveableObject:Height(layer, position) end

---@param gridFindWay GridFindWay?
function MoveableObject.SetGridFindWay(gridFindWay) end

---Sets the world x and z of the logic grid's origin, and the size of a cell along both, in metres.
---@param origin_x integer
---@param origin_y integer
---@param width integer
---@param height integer
function MoveableObject.SetLogicMap(origin_x, origin_y, width, height) end

---Jumps straight ahead; `AdjustMoveMent` steers.
---@param qinggongObject ActorQingGongObject
function MoveableObject:Jump(qinggongObject) end

---Jumps and steers towards a target. An automatic jump passes borders, and stops moving forward where valid cells end.
---@param qinggongObject ActorQingGongObject
---@param target Vector3
---@param autoJump? boolean
function MoveableObject:SimpleJump(qinggongObject, target, autoJump) end

---Joins a steered jump in mid-air, at a world height and a fraction of its curves.
---@param height number
---@param target Vector3
---@param qinggongObject ActorQingGongObject
---@param progress? number
function MoveableObject:JumpFormAir(height, target, qinggongObject, progress) end

function MoveableObject:ForceLanding() end

---@param target Vector3
function MoveableObject:SetQingGongTarget(target) end

---Steers a flight towards a direction given by world x and z.
---@param fx number
---@param fy number
function MoveableObject:AdjustMoveMent(fx, fy) end

---@param multiplier number
function MoveableObject:SetGravityMultiplier(multiplier) end

---@param drag number
function MoveableObject:SetDrag(drag) end

---The callback gets each state of a flight after `IsOnGround` has followed it.
---@param callback (fun(obj: QingGongState))?
function MoveableObject:SetStateChangeCallBack(callback) end

---@param level integer
---@return integer
function MoveableObject.GetMaskByWalkableLevel(level) end

---@param level integer
---@return integer
function MoveableObject.GetNavByWalkableLevel(level) end

---@param level integer
---@return number
function MoveableObject.GetNavHeightByLevel(level) end

---1 if the highest surface at a point is a building, else 0.
---@param x number
---@param z number
---@return integer
function MoveableObject.GetWalkableLevel(x, z) end

---The highest ground and the highest building at a point; negative infinity for what isn't there.
---@param x number
---@param z number
---@return number walkable
---@return number building
function MoveableObject.GetHeightByLevel(x, z) end

---Negative infinity where there is no ground.
---@param x number
---@param z number
---@param layerMask integer
---@return number
function MoveableObject.GetHeightByLayerMask(x, z, layerMask) end

---Negative infinity where there is no ground.
---@param x number
---@param z number
---@param level? integer
---@return number
function MoveableObject.GetWalkableHeight(x, z, level) end

---Declares the ground type under the colliders of its object.
---@class NavColliderType : Engine.Behaviour
---@field cellType GroundType
NavColliderType = {}

---The scripts' access to the navigation mesh. Points are given by x and z; a walkable level (see `MoveableObject`) selects the plane and the areas.
---@class NavMeshFindWay
NavMeshFindWay = {}

---A walkable point at a random distance from min to max, in a random direction; else (x, z).
---@param x number
---@param z number
---@param min integer
---@param max integer
---@param level integer
---@return boolean
---@return number posX
---@return number posZ
function NavMeshFindWay.GetRandomPosAround(x, z, min, max, level) end

---The first walkable point at the least distance from min to max; else (x, z).
---@param x number
---@param z number
---@param min integer
---@param max integer
---@param level integer
---@return boolean
---@return number posX
---@return number posZ
function NavMeshFindWay.GetWalkablePosAround(x, z, min, max, level) end

---@param meshData Engine.Navigation.NavMeshData
---@return NavMeshFindWay.NavMeshDataHandle
function NavMeshFindWay.AddNavMeshData(meshData) end

---@param handle NavMeshFindWay.NavMeshDataHandle?
function NavMeshFindWay.RemoveNavMeshData(handle) end

function NavMeshFindWay.RemoveAllNavMeshData() end

---Adds a link on the ground plane, whatever heights its ends have.
---@param linkData Engine.Navigation.NavMeshLinkData
---@return NavMeshFindWay.NavLinkHandle
function NavMeshFindWay.AddNavMeshLink(linkData) end

---@param handle NavMeshFindWay.NavLinkHandle?
function NavMeshFindWay.RemoveMeshLink(handle) end

function NavMeshFindWay.RemoveAllMeshLink() end

---Carves a rectangle out of both planes.
---@param minX number
---@param minZ number
---@param maxX number
---@param maxZ number
---@return NavMeshFindWay.NavObstacleHandle
function NavMeshFindWay.SetBlockWall(minX, minZ, maxX, maxZ) end

---@param handle NavMeshFindWay.NavObstacleHandle?
function NavMeshFindWay.RemoveBlockWall(handle) end

function NavMeshFindWay.RemoveAllBlockWall() end

function NavMeshFindWay.ClearAll() end

---The nearest walkable point within a range; else (x, z).
---@param x number
---@param z number
---@param range number
---@param level integer
---@return boolean
---@return number posX
---@return number posZ
function NavMeshFindWay.GetWalkablePosByXZ(x, z, range, level) end

---Computes the shared path. The start may lie 0.25 off the mesh, the end 0.5. After a failure the path is empty.
---@param startX number
---@param startZ number
---@param endX number
---@param endZ number
---@param level integer
---@return boolean
function NavMeshFindWay.FindWay(startX, startZ, endX, endZ, level) end

---The number of corners of the shared path, with its start and its end.
---@return integer
function NavMeshFindWay.GetPathLenth() end

---@param index integer
---@return number x
---@return number z
function NavMeshFindWay.GetPathPoint(index) end

---The `GroundType` of the highest ground, building or ground-type collider at a point; a block where there is no collider.
---@param x number
---@param z number
---@return integer
function NavMeshFindWay.GetCellType(x, z) end

---@param startX number
---@param startZ number
---@param endX number
---@param endZ number
---@param level integer
---@return boolean
function NavMeshFindWay.IsWayLine(startX, startZ, endX, endZ, level) end

---How far one can walk from the start towards the end.
---@param startX number
---@param startZ number
---@param endX number
---@param endZ number
---@param level integer
---@return number x
---@return number z
function NavMeshFindWay.GetLineEndXY(startX, startZ, endX, endZ, level) end

---The end if it is on the mesh, else where the line from it back to the start enters the mesh, else the start.
---@param startX number
---@param startZ number
---@param endX number
---@param endZ number
---@param level integer
---@return number posX
---@return number posZ
function NavMeshFindWay.GetLineEndXY2(startX, startZ, endX, endZ, level) end

---The point towards the start from which the end can be reached in a straight line, at most a range away from it.
---@param startX number
---@param startZ number
---@param endX number
---@param endZ number
---@param range number
---@param level integer
---@return number posX
---@return number posZ
---@return number targetRange
function NavMeshFindWay.GetTargetXY(startX, startZ, endX, endZ, range, level) end

---A random point on the first walkable stretch of a line; the start if the line misses the mesh.
---@param startX number
---@param startZ number
---@param endX number
---@param endZ number
---@param level integer
---@return number posX
---@return number posZ
function NavMeshFindWay.GetRandomValidByRay(startX, startZ, endX, endZ, level) end

do
---Stands for a link that was added.
---@class NavMeshFindWay.NavLinkHandle
local class = {}
end

do
---Stands for navigation data that was added.
---@class NavMeshFindWay.NavMeshDataHandle
local class = {}
end

do
---Stands for a wall that was set.
---@class NavMeshFindWay.NavObstacleHandle
local class = {}
end

---The scripts' connection to the game server. Messages that have arrived are dispatched frame by frame within a budget, so that a flood of them spreads over several frames; what is sent leaves one group a frame.
---@class NetClient
---@field OnWriteCountWarningEvent (fun(obj: integer))? # Receives how many messages wait to be sent when they pile up.
---@field OnReadCountWarningEvent (fun(obj: integer))? # Receives how many messages wait to be dispatched when they pile up.
---@field sendMsgCountPerFrame integer # Messages in a group, and so the most that leave in a frame; what is sent faster comes later and later.
---@field minReadMsgCountPerFrame integer # Messages that a frame delivers, or a fifth of those that wait if that is more.
---@field maxReadMsgCountPerFrame integer # Messages that a frame delivers at most.
---@field WriteMessageCount integer # Messages that wait to be sent. Read-only.
---@field ReadMessageCount integer # Messages that wait to be dispatched. Read-only.
---@field DisconnectEvent Event # The connection was closed or lost; may come more than once. Handlers: `fun()`.
---@field ReceiveEvent Event # Handlers: `fun(message: string, length: integer)`.
---@field ReceiveTimeout integer # Milliseconds; 0 waits without end.
---@field SendTimeout integer # Milliseconds; 0 waits without end.
---@field MaxMessageLength integer # The longest message that a peer may announce; a longer one ends the connection before it is stored.
NetClient = {}

---@return NetClient
function NetClient.New() end

---@param host string # A name or an address.
---@param port integer # The server's port.
---@param callback? (fun(isCompleted: boolean))? # Receives whether it connected; then call `StartReceive`.
function NetClient:Connect(host, port, callback) end

---Wait for the callback of `Connect`: an earlier message ends the attempt. Without a connection it raises the disconnect event again.
---@param data string
function NetClient:SendMsg(data) end

---Stops dispatching messages permanently and removes all handlers. The connection stays, but one that doesn't stand yet is given up.
function NetClient:Clear() end

---Logs which messages wait to be sent.
function NetClient:PrintWriteQueueDebugLog() end

---Logs which messages wait to be dispatched.
function NetClient:PrintReadQueueDebugLog() end

---Configures TCP keep-alive: a connection that has gone dead ends after the time and nine intervals, also while it sends.
---@param onOff integer # 0 switches it off.
---@param keepAliveTime integer # Milliseconds of silence before the first probe.
---@param keepAliveInterval integer # Milliseconds between probes.
function NetClient:SetKeepAlive(onOff, keepAliveTime, keepAliveInterval) end

---Drops the beginning of a message that hasn't arrived whole, so set it before connecting.
---@param length integer
function NetClient:SetReadLength(length) end

function NetClient:StartReceive() end

---Sends what is queued and then closes the connection, without waiting for either. One that doesn't stand yet is given up, and its callback never comes.
function NetClient:Disconnect() end

---@param handler fun(message: any, len: integer)
---@return fun(message: string, length: integer) # The handle that ends this subscription; each call makes a new one.
function NetClient:ListenMessage(handler) end

---@param handle (fun(message: string, length: integer))?
function NetClient:UnlistenMessage(handle) end

---@param handler fun()
---@return fun()
function NetClient:ListenDisconnect(handler) end

---@param handle (fun())?
function NetClient:UnlistenDisconnect(handle) end

---Reports changes of the device's network connectivity.
---@class NetWorkState
NetWorkState = {}

---The listener receives the last known state at once, and every change from now on.
---@param callback (fun(arg1: integer, arg2: string))? # Replaces the previous listener; null removes it.
function NetWorkState.SetNetWorkStateListener(callback) end

---One entry of a `NodePrefabList`.
---@class NodePrefabElement
---@field prefab Engine.GameObject?
NodePrefabElement = {}

---@param prefab Engine.GameObject?
---@return NodePrefabElement
function NodePrefabElement.New(prefab) end

---An authored list of prefabs for scripts to read.
---@class NodePrefabList : Engine.Behaviour
---@field nodeList List<NodePrefabElement>
NodePrefabList = {}

---An editor preview command, which scripts may call; it has no effect in the running game.
function NodePrefabList:InstantiateAllNodeInEditor() end

---An editor preview command, which scripts may call; it has no effect in the running game.
function NodePrefabList:DestroyAllNodeInEditor() end

---Tells scripts which materials an object's parts take while it hides the player.
---@class OcclusionObject : Engine.Behaviour
---@field Items List<OcclusionObject.OcclusionItme> # Read-only.
OcclusionObject = {}

---One part and its see-through material.
---@class OcclusionObject.OcclusionItme
---@field renderer Engine.GameObject?
---@field occlusionMaterial Engine.Material?
OcclusionObject.OcclusionItme = {}

---@return OcclusionObject.OcclusionItme
function OcclusionObject.OcclusionItme.New() end

---Names the bits of the post-effect mask of role and effect materials, and switches them on one material.
---@class OptimizeShaderKeywordAsset : Engine.DataAsset
---@field Instance OptimizeShaderKeywordAsset? # The loaded asset. Without one, switching by name does nothing. Static.
OptimizeShaderKeywordAsset = {}

---@return OptimizeShaderKeywordAsset
function OptimizeShaderKeywordAsset.New() end

---@param material Engine.Material?
---@param mask integer
---@param isSingle boolean # Replaces the material's mask instead of adding to it.
---@overload fun(material: Engine.Material?, key: string, isSingle: boolean)
function OptimizeShaderKeywordAsset.EnableKeyword(material, mask, isSingle) end

---Switches the post-effect stage off unless the material has bits outside the mask. Its mask stays as it is.
---@param material Engine.Material?
---@param mask integer
---@overload fun(material: Engine.Material?, key: string)
function OptimizeShaderKeywordAsset.DisableKeyword(material, mask) end

---@param mask integer
---@return string
function OptimizeShaderKeywordAsset:GetKeyword(mask) end

---@param key string
---@return integer
function OptimizeShaderKeywordAsset:GetKeywordMask(key) end

---An outline that a shader draws into enlarged quads, so that it adds no vertices. Each outline has a material of its own.
---@class OutlineEX : Engine.UI.MeshEffect
---@field OutlineColor Color # Like the width, it takes effect with `RefreshOutLine`.
---@field OutlineWidth integer
---@field is_instance boolean # A flag for the game's scripts.
---@field outlineMaterial Engine.Material # Read-only.
OutlineEX = {}

function OutlineEX:RefreshOutLine() end

---@param is_grey boolean
function OutlineEX:SetGreyColor(is_grey) end

---Gives the models, effects and nested canvases below a canvas scaler consecutive sorting orders, in hierarchy order.
---@class OverrideOrderGroupMgr : Brennik.Singleton_OverrideOrderGroupMgr
---@field GroupCanvasOrderInterval integer # The width of each group's band of orders. Read-only.
OverrideOrderGroupMgr = {}

---@return OverrideOrderGroupMgr
function OverrideOrderGroupMgr.New() end

function OverrideOrderGroupMgr:OnGameStartup() end

function OverrideOrderGroupMgr:OnGameStop() end

---Applies from each group's next refresh. Values below 1 are ignored.
---@param groupCanvasOrderInterval integer
function OverrideOrderGroupMgr:SetGroupCanvasOrderInterval(groupCanvasOrderInterval) end

---Returns the canvas beside the member's nearest canvas scaler, or null if there is none to join.
---@param overrideOrder any
---@return Engine.Canvas?
function OverrideOrderGroupMgr:AddToGroup(overrideOrder) end

---@param groupCanvas Engine.Canvas?
---@param overrideOrder any
function OverrideOrderGroupMgr:RemoveFromGroup(groupCanvas, overrideOrder) end

---@param groupCanvas Engine.Canvas?
function OverrideOrderGroupMgr:SetGroupCanvasDirty(groupCanvas) end

---Reassigns the orders of the groups that have changed.
function OverrideOrderGroupMgr:Update() end

---A virtualised carousel of equal pages, from the left or from the bottom, that shrink with their distance from the centre.
---@class PageView : Brennik.ListView
---@field ActiveCellsMiddleIndex integer # The index of the page at the centre of the viewport. Read-only.
PageView = {}

---Feeds the `ListView` on its object with pooled instances of one prefab, which a script function fills.
---@class PageViewSimpleDelegate : Engine.Behaviour
---@field NumberOfCellsDel (fun(): integer)?
---@field CellRefreshDel (fun(index: integer, cell: Engine.GameObject))?
---@field CellRecycleDel (fun(index: integer, cell: Engine.GameObject))?
PageViewSimpleDelegate = {}

---The scripts' handle on the volume of the camera that it sits on. All edits go to that volume's own profile.
---@class PostEffectHelper : Engine.Behaviour
---@field distortionMode integer
---@field distortionWaveStrength number
---@field distortionWaveWith number
---@field distortionTotalFactor number
PostEffectHelper = {}

---Plays the distortion wave, whose strength ramps from one value to the other over a time in seconds.
---@param startStrength number
---@param endStrength number
---@param time number
function PostEffectHelper:StartDistortion(startStrength, endStrength, time) end

function PostEffectHelper:StopDistortion() end

---Switches the profile's depth of field and sets its Gaussian band; the profile chooses the mode.
---@param active boolean
---@param start number
---@param end_ number
---@param radius number
function PostEffectHelper:OpenDepthOfField(active, start, end_, radius) end

---@param active boolean
function PostEffectHelper:OpenBloom(active) end

---Switches the camera's volume, and with it all of its post-processing.
---@param enable boolean
function PostEffectHelper:EnablePostEffect(enable) end

---Has the colour lookup table baked again.
function PostEffectHelper:ApplySetting() end

---Gives the profile an inactive distortion with this component's settings; call it after replacing the profile.
function PostEffectHelper:CheckDistortion() end

---An image effect for the built-in camera path with six stages: bloom, colour curves, saturation, vignette, a blur with a wave, and motion blur. The component is enabled exactly while one of them is on.
---@class PostEffects : Engine.Behaviour
---@field EnableBloom boolean
---@field EnableColorCurve boolean
---@field EnableSaturation boolean
---@field EnableVignette boolean
---@field EnableBlur boolean # The blur with its wave; motion blur takes its place while both are on.
---@field EnableMotionBlur boolean
---@field BlurSpread number
---@field WaveStrength number
---@field MotionBlurDist number
---@field MotionBlurStrength number
PostEffects = {}

---@param endValue number
---@param duration number
function PostEffects:DoBlurSpread(endValue, duration) end

---@param endValue number
---@param duration number
function PostEffects:DoWave(endValue, duration) end

---@param endValue number
---@param duration number
function PostEffects:DoMotionBlurStrength(endValue, duration) end

---The base of the components that fly a skill's effect to its target.
---@class Projectile : Engine.Behaviour
Projectile = {}

---Launches the projectile from where it is. If the target is destroyed or goes back to its pool, it flies on to its last position. A projectile that does so itself calls nobody back.
---@param sourceScale Vector3 # The caster's scale, which the hit effect takes.
---@param target Engine.Transform? # What to fly to.
---@param layer integer # The layer of the hit effect.
---@param hited (fun())? # Called at the hit.
---@param complete (fun())? # Called when the projectile is done and may be released.
function Projectile:Play(sourceScale, target, layer, hited, complete) end

---Flies its own object to the target and shows a hit effect there.
---@class ProjectileSingle : Projectile
ProjectileSingle = {}

---One step of the flight, which lasts while a callback is pending.
function ProjectileSingle:Update() end

---A body in the sky, whose forward axis is the direction of its light, with the values that volumetric fog needs of it.
---@class QZCelestialObject : Engine.Behaviour
---@field ShaftMultiplier number
---@field HorizonMultiplier Vector3 # The boost near the horizon: gain, most extra intensity, and exponent.
---@field IsSun boolean
---@field LightPower number # The exponent that narrows the glow around the body.
---@field LightMultiplier number
---@field Light Engine.Light? # Read-only.
---@field ViewportPosition Vector3 # Where `Light` was in the viewport when the fog was last drawn. Read-only.
QZCelestialObject = {}

---The gradient's colour, premultiplied by its alpha; white without a gradient.
---@param gradient Engine.Gradient?
---@param lookup number
---@return Color
function QZCelestialObject.EvaluateGradient(gradient, lookup) end

---1 with the body overhead, 0.5 on the horizon, 0 straight below.
---@return number
function QZCelestialObject:GetGradientLookup() end

---@param gradient Engine.Gradient?
---@return Color
function QZCelestialObject:GetGradientColor(gradient) end

do
---Turns a sky object, dims the lightmaps and fades a sky box by an hour of the day.
---@class QZDayAndNight : Engine.Behaviour
---@field sky Engine.GameObject?
---@field skydegree Vector3
---@field initialHour number
---@field hours number
---@field degreesPerHour number
---@field lightMapAniCurve Engine.AnimationCurve?
---@field skyBox Engine.Behaviour?
---@field skyAniCurve Engine.AnimationCurve?
---@field gradient Engine.Gradient?
local class = {}

---Brings an edited hour into the day.
function class:OnValidate() end
end

---Applies the hour of a profile to the sun, the moon, the ambient light, the fog and the materials of sky, clouds and stars.
---@class QZDayAndNightTimeEx : Engine.Behaviour
---@field qZDayNightTimeExProfile QZDayNightTimeExProfile?
QZDayAndNightTimeEx = {}

---The look of sky, clouds and ambient light by the hour. Curves are read at `hours`, gradients at `m_TimeFloat`.
---@class QZDayNightTimeExProfile : Engine.DataAsset
---@field hours number
---@field m_TimeFloat number # The day from 0 to 1; whoever sets `hours` sets this too.
QZDayNightTimeExProfile = {}

QZPostProcessing = {}

---Settings of the glow around bright areas.
---@class QZPostProcessing.QZBloom : QZPostProcessing.QZPostProcessEffectSettings
---@field intensity QZPostProcessing.QZFloatParameter # The glow is scaled by 2 ^ (intensity / 10) − 1.
---@field threshold QZPostProcessing.QZFloatParameter # The brightness, in gamma space, from which pixels glow.
---@field softKnee QZPostProcessing.QZFloatParameter # From a hard threshold at 0 to a gradual one at 1.
---@field anamorphicRatio QZPostProcessing.QZParameterOverride # The divisor of the screen size for the first level, usually 2 to 12.
---@field diffusion QZPostProcessing.QZParameterOverride # The number of levels after the first, at most 7.
---@field dirtTexture QZPostProcessing.QZParameterOverride
---@field dirtIntensity QZPostProcessing.QZFloatParameter
---@field boolSmaller QZPostProcessing.QZParameterOverride # Halves the size from level to level.
QZPostProcessing.QZBloom = {}

---@return QZPostProcessing.QZBloom
function QZPostProcessing.QZBloom.New() end

---Settings of colour grading, which are baked into a lookup table.
---@class QZPostProcessing.QZColorGrading : QZPostProcessing.QZPostProcessEffectSettings
---@field gradingMode QZPostProcessing.QZParameterOverride
---@field externalLut QZPostProcessing.QZParameterOverride
---@field tonemapper QZPostProcessing.QZParameterOverride
---@field toneCurveToeStrength QZPostProcessing.QZFloatParameter
---@field toneCurveToeLength QZPostProcessing.QZFloatParameter
---@field toneCurveShoulderStrength QZPostProcessing.QZFloatParameter
---@field toneCurveShoulderLength QZPostProcessing.QZFloatParameter
---@field toneCurveShoulderAngle QZPostProcessing.QZFloatParameter
---@field toneCurveGamma QZPostProcessing.QZFloatParameter
---@field postExposure QZPostProcessing.QZFloatParameter
---@field temperature QZPostProcessing.QZFloatParameter
---@field tint QZPostProcessing.QZFloatParameter
---@field colorFilter QZPostProcessing.QZParameterOverride
---@field hueShift QZPostProcessing.QZFloatParameter
---@field saturation QZPostProcessing.QZFloatParameter
---@field contrast QZPostProcessing.QZFloatParameter
---@field mixerRedOutRedIn QZPostProcessing.QZFloatParameter
---@field mixerRedOutGreenIn QZPostProcessing.QZFloatParameter
---@field mixerRedOutBlueIn QZPostProcessing.QZFloatParameter
---@field mixerGreenOutRedIn QZPostProcessing.QZFloatParameter
---@field mixerGreenOutGreenIn QZPostProcessing.QZFloatParameter
---@field mixerGreenOutBlueIn QZPostProcessing.QZFloatParameter
---@field mixerBlueOutRedIn QZPostProcessing.QZFloatParameter
---@field mixerBlueOutGreenIn QZPostProcessing.QZFloatParameter
---@field mixerBlueOutBlueIn QZPostProcessing.QZFloatParameter
---@field lift QZPostProcessing.QZParameterOverride
---@field gamma QZPostProcessing.QZParameterOverride
---@field gain QZPostProcessing.QZParameterOverride
---@field brightness QZPostProcessing.QZFloatParameter
---@field ldrLut QZPostProcessing.QZParameterOverride # An sRGB strip whose width is its height squared, applied before everything else.
---@field ldrLutContribution QZPostProcessing.QZFloatParameter
---@field hueVsHueCurve QZPostProcessing.QZParameterOverride
---@field hueVsSatCurve QZPostProcessing.QZParameterOverride
---@field satVsSatCurve QZPostProcessing.QZParameterOverride
---@field lumVsSatCurve QZPostProcessing.QZParameterOverride
---@field masterCurve QZPostProcessing.QZParameterOverride
---@field redCurve QZPostProcessing.QZParameterOverride
---@field greenCurve QZPostProcessing.QZParameterOverride
---@field blueCurve QZPostProcessing.QZParameterOverride
QZPostProcessing.QZColorGrading = {}

---@return QZPostProcessing.QZColorGrading
function QZPostProcessing.QZColorGrading.New() end

---Settings of the bokeh blur on both sides of a lens's focus.
---@class QZPostProcessing.QZDepthOfField : QZPostProcessing.QZPostProcessEffectSettings
---@field focusDistance QZPostProcessing.QZFloatParameter # In metres.
---@field aperture QZPostProcessing.QZFloatParameter # The f-number; smaller ones blur more.
---@field focalLength QZPostProcessing.QZFloatParameter # In millimetres; longer ones blur more.
---@field kernelSize QZPostProcessing.QZParameterOverride
QZPostProcessing.QZDepthOfField = {}

---@return QZPostProcessing.QZDepthOfField
function QZPostProcessing.QZDepthOfField.New() end

---A float parameter, blended linearly.
---@class QZPostProcessing.QZFloatParameter : QZPostProcessing.QZParameterOverride_float
QZPostProcessing.QZFloatParameter = {}

---@return QZPostProcessing.QZFloatParameter
function QZPostProcessing.QZFloatParameter.New() end

---A setting of an effect, which takes part in blending only while it is overridden.
---@class QZPostProcessing.QZParameterOverride
---@field overrideState boolean
QZPostProcessing.QZParameterOverride = {}

---@return integer
function QZPostProcessing.QZParameterOverride:GetHash() end

---A parameter of any type. Unless a derived class says otherwise, it switches instead of blending.
---@class QZPostProcessing.QZParameterOverride_float : QZPostProcessing.QZParameterOverride
---@field value number
QZPostProcessing.QZParameterOverride_float = {}

---@return QZPostProcessing.QZParameterOverride_float
---@overload fun(value: number): QZPostProcessing.QZParameterOverride_float
---@overload fun(value: number, overrideState: boolean): QZPostProcessing.QZParameterOverride_float
function QZPostProcessing.QZParameterOverride_float.New() end

---@param from number
---@param to number
---@param t number
function QZPostProcessing.QZParameterOverride_float:Interp(from, to, t) end

---Sets the value and the override flag.
---@param x number
function QZPostProcessing.QZParameterOverride_float:Override(x) end

do
---One effect of a layer: its blended settings and its renderer.
---@class QZPostProcessing.QZPostProcessBundle
---@field settings QZPostProcessing.QZPostProcessEffectSettings # Read-only.
local class = {}
end

---The settings of one effect of the layer post stack. A derived class declares each as a public parameter field.
---@class QZPostProcessing.QZPostProcessEffectSettings : Engine.DataAsset
---@field active boolean # Inactive settings are left out when their volume is blended.
---@field enabled QZPostProcessing.QZParameterOverride
QZPostProcessing.QZPostProcessEffectSettings = {}

---@return QZPostProcessing.QZPostProcessEffectSettings
function QZPostProcessing.QZPostProcessEffectSettings.New() end

---@param state boolean
---@param excludeEnabled? boolean
function QZPostProcessing.QZPostProcessEffectSettings:SetAllOverridesTo(state, excludeEnabled) end

---@param context any
---@return boolean
function QZPostProcessing.QZPostProcessEffectSettings:IsEnabledAndSupported(context) end

---Gives a camera on the built-in path the layer post stack: each frame it blends the volumes and records one command buffer.
---@class QZPostProcessing.QZPostProcessLayer : Engine.Behaviour
---@field volumeLayer integer # The layers of the volumes that apply.
---@field volumeTrigger Engine.Transform? # Kept for scripts; only global volumes are blended, so no position matters.
QZPostProcessing.QZPostProcessLayer = {}

---@return any
function QZPostProcessing.QZPostProcessLayer:GetQZLayerRenderEffect() end

---@return any
function QZPostProcessing.QZPostProcessLayer:GetTargetPool() end

---@return table<table, QZPostProcessing.QZPostProcessBundle>?
function QZPostProcessing.QZPostProcessLayer:GetBundles() end

---The layer's blended settings and renderer for one class of settings.
---@param type table
---@return QZPostProcessing.QZPostProcessBundle
function QZPostProcessing.QZPostProcessLayer:GetBundle(type) end

---Replaces the bundles by fresh ones, one for each known effect.
function QZPostProcessing.QZPostProcessLayer:OnInitBundles() end

---Drops the bundles with their textures; the stack draws nothing until it has new ones.
function QZPostProcessing.QZPostProcessLayer:Release() end

---Blends the volumes into the bundles' settings, once for each frame that is recorded.
---@param camera Engine.Camera
---@param cmd any
function QZPostProcessing.QZPostProcessLayer:UpdateVolumeSystem(camera, cmd) end

---Records all effects from the context's source to its destination.
---@param context any
function QZPostProcessing.QZPostProcessLayer:Render(context) end

---An asset that lists the effect settings which a volume applies.
---@class QZPostProcessing.QZPostProcessProfile : Engine.DataAsset
---@field settings List<QZPostProcessing.QZPostProcessEffectSettings>
---@field isDirty boolean # Kept for scripts.
QZPostProcessing.QZPostProcessProfile = {}

---@return QZPostProcessing.QZPostProcessProfile
function QZPostProcessing.QZPostProcessProfile.New() end

---True if there are settings of exactly this class.
---@param type table
---@return boolean
function QZPostProcessing.QZPostProcessProfile:HasSettings(type) end

---@return QZPostProcessing.QZWave?
function QZPostProcessing.QZPostProcessProfile:GetWaveSetting() end

---@return QZPostProcessing.QZDepthOfField?
function QZPostProcessing.QZPostProcessProfile:GetDepthOfField() end

---@return QZPostProcessing.QZBloom?
function QZPostProcessing.QZPostProcessProfile:GetQZBloom() end

---@return QZPostProcessing.QZColorGrading?
function QZPostProcessing.QZPostProcessProfile:GetClorGrading() end

---Switches grading and bloom by quality level; 0 is the best.
---@param quality integer
function QZPostProcessing.QZPostProcessProfile:SetQualityChange(quality) end

---Applies a profile to the post-process layers whose mask holds its object's layer.
---@class QZPostProcessing.QZPostProcessVolume : Engine.Behaviour
---@field sharedProfile QZPostProcessing.QZPostProcessProfile?
---@field priority number # Higher ones are blended later, and so win.
---@field weight number # How strongly the profile is blended in, from 0 to 1.
---@field isGlobal boolean # Only global volumes are blended.
---@field blendDistance number # Kept for scripts.
---@field profile QZPostProcessing.QZPostProcessProfile # The volume's own profile: a deep copy of the shared one from the first read on, or whichever was assigned.
QZPostProcessing.QZPostProcessVolume = {}

---@return boolean
function QZPostProcessing.QZPostProcessVolume:HasInstantiatedProfile() end

---Settings of rings that ripple outwards from the centre of the image.
---@class QZPostProcessing.QZWave : QZPostProcessing.QZPostProcessEffectSettings
---@field waveStrength QZPostProcessing.QZFloatParameter # The wave shows only between 0.01 and 0.9.
---@field totalFactor QZPostProcessing.QZFloatParameter # How closely the rings follow each other, from 1 to 100.
---@field waveWith QZPostProcessing.QZFloatParameter # The distance from the centre, in image heights, at which they have lost half their strength.
QZPostProcessing.QZWave = {}

---@return QZPostProcessing.QZWave
function QZPostProcessing.QZWave.New() end

---The stages of a light-body flight.
---@enum QingGongState
QingGongState = {
  None = 0,
  Up = 1,
  Down = 2,
  ---The ground is near; reported once in a jump.
  ReadyToGround = 3,
  OnGround = 4,
  Stop = 5,
}

---Keeps optional features, the payloads, within a budget: those of the lowest priority are disabled first and those of the highest enabled first, within one priority the one that has waited longest.
---@class QualityBudget
---@field Budget integer # Read-only.
---@field Payload integer # The cost of the enabled payloads. Read-only.
QualityBudget = {}

---@param budget integer
---@return QualityBudget
function QualityBudget.New(budget) end

---Adds a payload and calls one of its callbacks. Only payloads of a lower priority are disabled to make room for it.
---@param priority integer
---@param payload integer
---@param enable (fun())?
---@param disable (fun())?
---@return any
function QualityBudget:AddPayload(priority, payload, enable, disable) end

---Removes a payload without calling it. What it frees is used at the next `SetBudget`.
---@param handle any
function QualityBudget:RemovePayload(handle) end

---@param budget integer
function QualityBudget:SetBudget(budget) end

---The asset that lists a game's quality levels, the highest first. Loading it puts it in use and applies the current level.
---@class QualityConfig : Engine.DataAsset
---@field Instance QualityConfig? # The asset in use. Static. Read-only.
---@field QualityLevel integer # The current level; 0 is the highest. Changing it applies the level and calls the listeners. Static.
QualityConfig = {}

---@return QualityConfig
function QualityConfig.New() end

---@return integer
function QualityConfig:GetLevelCount() end

---@param index integer
---@return Brennik.QualityLevel
---@overload fun(self: QualityConfig, name: string): Brennik.QualityLevel?
function QualityConfig:GetLevel(index) end

---@param enable boolean
function QualityConfig:EnableShadow(enable) end

---@param enable boolean
function QualityConfig:EnableScreenShadow(enable) end

---@return integer
function QualityConfig.GetMaxQualityLevel() end

---Falls back to a modest level without applying it, and removes every listener.
function QualityConfig.OnGameStop() end

---Unloads the asset in use.
function QualityConfig.ClearInstance() end

---@param callback fun()
---@return any
function QualityConfig.ListenQualityChanged(callback) end

---@param listener any
function QualityConfig.UnlistenQualtiy(listener) end

---@param enable boolean
function QualityConfig.SetEnableShadow(enable) end

---@param enable boolean
function QualityConfig.SetEnableScreenShadow(enable) end

---Has no effect: shadow quality belongs to each level's pipeline asset. Existing scripts still call it.
---@param level integer
---@param shadowQuality integer
function QualityConfig.SetOverrideShadowQuality(level, shadowQuality) end

---@param useGpu boolean
function QualityConfig.SetIsUseGPUTerrain(useGpu) end

---Switches scene objects and behaviours on or off by the quality level, or by a level that it is pinned to.
---@class QualityControlActive : Engine.Behaviour
---@field isBestFlagByArt boolean # An artist's note to the scripts; nothing else reads it.
QualityControlActive = {}

---Pins the objects to a level; a negative one follows the current level again.
---@param level integer
function QualityControlActive:SetOverrideLevel(level) end

function QualityControlActive:ResetOverrideLevel() end

---The filled polygon that shows the values of a radar chart.
---@class RadarChartPolygon : Engine.UI.MaskableGraphic
RadarChartPolygon = {}

---The value of a spoke, at most the maximum; 0 if it has none.
---@param index integer
---@return number
function RadarChartPolygon:GetVolume(index) end

---@param index integer
---@param value number
function RadarChartPolygon:SetVolume(index, value) end

---A paragraph of text pieces and arbitrary objects, laid out by the `FlowLayoutGroup` on its object.
---@class RichTextGroup : Engine.Behaviour
RichTextGroup = {}

---Turns pooling on. Cleared pieces are parked under the transform; added objects are handed to the callback.
---@param poolTransform Engine.Transform?
---@param backPoolCallback (fun(obj: Engine.GameObject))?
function RichTextGroup.SetPool(poolTransform, backPoolCallback) end

function RichTextGroup.ClearPool() end

function RichTextGroup:Clear() end

---Appends an icon, a button or any other object, which then flows like a word.
---@param go Engine.GameObject
function RichTextGroup:AddObject(go) end

---Ends the row with a spacer that fills it.
function RichTextGroup:AddNewLine() end

---Appends text. The tag that was opened last is closed at each cut and opened again after it.
---@param text string
function RichTextGroup:AddText(text) end

---A `RichTextGroup` with a pool of its own, whose Clear leaves added objects of zero width in place.
---@class RichTextGroup2 : Engine.Behaviour
RichTextGroup2 = {}

---Turns pooling on. Cleared pieces are parked under the transform; added objects are handed to the callback.
---@param poolTransform Engine.Transform?
---@param backPoolCallback (fun(obj: Engine.GameObject))?
function RichTextGroup2.SetPool(poolTransform, backPoolCallback) end

function RichTextGroup2.ClearPool() end

function RichTextGroup2:Clear() end

---Appends an icon, a button or any other object, which then flows like a word.
---@param go Engine.GameObject
function RichTextGroup2:AddObject(go) end

---Ends the row with a spacer that fills it.
function RichTextGroup2:AddNewLine() end

---Appends text. The tag that was opened last is closed at each cut and opened again after it.
---@param text string
function RichTextGroup2:AddText(text) end

---The body type of a player character.
---@enum RoleType
RoleType = {
  Man = 0,
  Woman = 1,
}

---File operations for scripts: folders, and the bodies of finished web requests. Files are replaced atomically.
---@class RuntimeAssetHelper
RuntimeAssetHelper = {}

---Creates the parent directory of a file.
---@param path string
function RuntimeAssetHelper.InsureDirectory(path) end

---@param path string
---@param request Engine.Networking.HttpRequest
function RuntimeAssetHelper.WriteWebRequestData(path, request) end

---@param path string
---@param request Engine.Networking.HttpRequest?
---@return boolean # False if there is nothing to write or it can't be written.
function RuntimeAssetHelper.TryWriteWebRequestData(path, request) end

---Writes a response body incrementally, one chunk per frame.
---@param path string # The file.
---@param request Engine.Networking.HttpRequest? # The finished request.
---@param cb fun(obj: boolean) # Receives whether the file was written.
---@param count? integer # Bytes in a chunk.
---@return RuntimeAssetHelper.WriteHandle
function RuntimeAssetHelper.TryWriteWebRequestDataByStream(path, request, cb, count) end

---The number in a standard format, such as D3 for three digits.
---@param value integer
---@param format string
---@return string
function RuntimeAssetHelper.IntToString(value, format) end

---Deletes a folder with all below it; what can't be deleted is logged.
---@param directoryPath string
function RuntimeAssetHelper.DeleteDirectory(directoryPath) end

---A file that is being written incrementally.
---@class RuntimeAssetHelper.WriteHandle
RuntimeAssetHelper.WriteHandle = {}

---@return RuntimeAssetHelper.WriteHandle
---@overload fun(co: Engine.Routine): RuntimeAssetHelper.WriteHandle
function RuntimeAssetHelper.WriteHandle.New() end

---Cancels the write: the callback is never called, and the old file stays.
function RuntimeAssetHelper.WriteHandle:Stop() end

---Owns the developer tools. They do nothing until `ForceOpenGUI` is called, and survive restarts.
---@class RuntimeGUIMgr : Brennik.Singleton_RuntimeGUIMgr
RuntimeGUIMgr = {}

---@return RuntimeGUIMgr
function RuntimeGUIMgr.New() end

---Switches the tools on for the rest of the process.
function RuntimeGUIMgr:ForceOpenGUI() end

---@return boolean
function RuntimeGUIMgr:IsGUIOpening() end

---Prepares the debug window and the raycast block; called at each start of the game.
function RuntimeGUIMgr:Init() end

---@param playGameCallBack (fun())?
function RuntimeGUIMgr:ShowLoginWindow(playGameCallBack) end

function RuntimeGUIMgr:Update() end

---Draws the tools. Scripts call it from `Pass`; until they run, and if they can't start, the root draws them.
function RuntimeGUIMgr:OnGUI() end

function RuntimeGUIMgr:OnGameStop() end

function RuntimeGUIMgr:OnApplicationQuit() end

---Deletes the developer's preferences, so that a normal run isn't affected by them.
function RuntimeGUIMgr:DelAllCache() end

---The asset folder of the developer's working copy.
---@return string
function RuntimeGUIMgr:GetDataPath() end

---@return boolean
function RuntimeGUIMgr:IsUseLocalLuaFile() end

---@return boolean
function RuntimeGUIMgr:IsDebugLuaAB() end

---@return string
function RuntimeGUIMgr:GetCurUseSVNTime() end

---@return string
function RuntimeGUIMgr:GetNewSVNTime() end

---0 is high, 1 medium, 2 low.
---@return integer
function RuntimeGUIMgr:GetGameSpeed() end

---Whether the profiler option is on; the profiler itself is up to the scripts.
---@return boolean
function RuntimeGUIMgr:TryOpenLuaProfiler() end

function RuntimeGUIMgr:ShowResourceRecorderWindow() end

---@return Brennik.DebugRuntimeGUI
function RuntimeGUIMgr:GetDebugGUI() end

---@return Brennik.RuntimeGUIBlock
function RuntimeGUIMgr:GetGUIBlock() end

---@param callback (fun(arg1: string, arg2: string, arg3: Engine.EngineObject?))?
function RuntimeGUIMgr:SetLoadObjectCallback(callback) end

---Scripts report each asset that they load here.
---@param bundleName string
---@param assetName string
---@param asset Engine.EngineObject?
function RuntimeGUIMgr:OnLoadObject(bundleName, assetName, asset) end

---Shrinks a full-screen panel to the part of the screen that notches and rounded corners leave free.
---@class SafeAreaAdpater : Engine.UI.UiBehaviour
---@field hasSafeArea boolean # Whether a safe area smaller than the screen has been applied. Static.
---@field isUseNewSafe boolean # Selects the newer of the device's two queries. Static.
SafeAreaAdpater = {}

---Sets the callback for each time a safe area is applied; if one has been already, it is called at once.
---@param action (fun())?
function SafeAreaAdpater.SetSafeAreaChangeCallBack(action) end

---@param go Engine.GameObject
---@return SafeAreaAdpater
function SafeAreaAdpater.Bind(go) end

---@return boolean
function SafeAreaAdpater.IsHasSafeArea() end

---Applies the safe area, if one is known.
function SafeAreaAdpater:AdjustLayout() end

---Switches a scene between a warm and a cool set of lights and ambient settings.
---@class SceneLightSwitch : Engine.Behaviour
SceneLightSwitch = {}

function SceneLightSwitch:ActiveWarm() end

function SceneLightSwitch:ActiveCool() end

---The switches with which scripts trade the scene's detail for speed.
---@class SceneOptimizeMgr
SceneOptimizeMgr = {}

---@return SceneOptimizeMgr
function SceneOptimizeMgr.New() end

---@return boolean
function SceneOptimizeMgr.GetIsEnableGPUInstancing() end

---@param isEnabled boolean
function SceneOptimizeMgr.SetIsEnableGPUInstancing(isEnabled) end

function SceneOptimizeMgr.SyncLODLightMap() end

---@param point Engine.Transform?
function SceneOptimizeMgr.SetCenterPoint(point) end

---Has no effect; existing scripts still call it.
---@param isLow boolean
function SceneOptimizeMgr.SetIsLowMaterial(isLow) end

---Has no effect; existing scripts still call it.
---@param quality integer
function SceneOptimizeMgr.SetMaterialQuality(quality) end

---Has no effect; existing scripts still call it.
---@param quality integer
function SceneOptimizeMgr.UpdatePlanarReflectionShow(quality) end

---The hub for work on the main thread: frame listeners, tasks from other threads, delayed tasks and coroutines. All of it waits until the scheduler's game object exists, so the host asks for its instance at start.
---@class Scheduler : Engine.Behaviour
Scheduler = {}

---Runs a script's iterator: it resumes when its last wait instruction completes, or in the next frame; nil ends it.
---@param next fun(): any
---@return Engine.Routine
---@overload fun(routine: any): Engine.Routine
function Scheduler.RunCoroutine(next) end

---@param routine Engine.Routine?
function Scheduler.StopShcCoroutine(routine) end

---Drops all listeners and pending tasks that scripts have added.
function Scheduler.Clear() end

---Calls the action in every frame until its handle is removed or it throws.
---@param action fun()
---@return any
function Scheduler.AddFrameListener(action) end

---Does nothing if the listener was already removed.
---@param handle any
function Scheduler.RemoveFrameListener(handle) end

---Runs the action on the main thread; may be called from any.
---@param action fun()
function Scheduler.PostTask(action) end

---Runs the action after all frame listeners: in this frame if a listener asks for it, else in the next.
---@param action fun()
---@overload fun(action: (fun()), seconds: number)
function Scheduler.Delay(action) end

ScrollList = {}

---The data source of a `RecyclingList`.
---@class ScrollList.IRecyclingListSource
ScrollList.IRecyclingListSource = {}

---The base of the cells of a `RecyclingList`.
---@class ScrollList.RecyclingCell : Engine.UI.UiBehaviour
---@field DataIndex integer # The index of the data that the cell shows.
---@field CellIndex integer
ScrollList.RecyclingCell = {}

---Called by `RefreshActiveCellViews`, for the cell to show its data again.
function ScrollList.RecyclingCell:RefreshCellView() end

---A virtualised column from the top, or row from the left, on a scroll view. Cells have individual lengths; only the visible ones are active, and those that scroll out are reused.
---@class ScrollList.RecyclingList : Engine.UI.UiBehaviour
---@field StartDataIndex integer # The first visible data index. Read-only.
---@field EndDataIndex integer # The exclusive end of the visible data indices. Read-only.
---@field ActiveCells List<ScrollList.RecyclingCell> # The visible cells, by ascending data index. Read-only.
---@field Direction ScrollList.ScrollAxis
---@field Spacing number # The gap between cells. Like the padding, it takes effect at the next reload.
---@field Padding Engine.UI.Padding
---@field Source ScrollList.IRecyclingListSource? # The data source. Setting it reloads the list before the next frame is drawn.
---@field NumberOfCells integer # The number of cells at the last reload. Read-only.
---@field ScrollRect Engine.UI.ScrollRect # Read-only.
---@field ScrollPosition number # The distance from the start of the content to the start of the viewport.
---@field ScrollRange number # The largest scroll position. Read-only.
---@field IsJumping boolean # Read-only.
ScrollList.RecyclingList = {}

---An idle instance of a prefab, or a new one, for the data source to fill and return.
---@param prefab ScrollList.RecyclingCell
---@return ScrollList.RecyclingCell
function ScrollList.RecyclingList:GetCellView(prefab) end

---Has every visible cell show its data again, without measuring or moving anything.
function ScrollList.RecyclingList:RefreshActiveCellViews() end

---Asks the data source for everything again and scrolls to a fraction of the range.
---@param scrollFraction? number
function ScrollList.RecyclingList:ReloadData(scrollFraction) end

---Scrolls to a cell. A drag that is in progress keeps control of the content.
---@param dataIndex integer # The cell; it is clamped to those that exist.
---@param scrollerOffset? number # Where in the viewport the cell is aligned: 0 at its start, 1 at its end.
---@param cellOffset? number # Which point of the cell is aligned there: 0 its start, 1 its end.
---@param useSpacing? boolean # Counts the gaps before and after the cell as part of it.
---@param ease? Tween.Ease # The curve of the animation.
---@param seconds? number # The unscaled time that the animation takes; 0 jumps inside this call.
---@param complete? (fun())? # Called on arrival, but not if a drag, a reload or another jump interrupts this one.
function ScrollList.RecyclingList:JumpToDataIndex(dataIndex, scrollerOffset, cellOffset, useSpacing, ease, seconds, complete) end

---Like `JumpToDataIndex`, but also ends a drag that is in progress.
---@param dataIndex integer
---@param scrollerOffset? number
---@param cellOffset? number
---@param useSpacing? boolean
---@param ease? Tween.Ease
---@param seconds? number
---@param complete? (fun())?
function ScrollList.RecyclingList:JumpToDataIndexForce(dataIndex, scrollerOffset, cellOffset, useSpacing, ease, seconds, complete) end

---The axis along which a `RecyclingList` scrolls. The values are vector component indices.
---@enum ScrollList.ScrollAxis
ScrollList.ScrollAxis = {
  Horizontal = 0,
  Vertical = 1,
}

---Renders shadow casters into a small texture, which the `Projector` on the same object lays on the ground.
---@class ShadowProjector : Engine.Behaviour
---@field shadowReplaceShader Engine.Shader?
ShadowProjector = {}

---@param value Engine.Transform?
function ShadowProjector:SetTarget(value) end

---@param value boolean
function ShadowProjector:SetIsReplaceShadow(value) end

---Sets the light's direction; zero stands for that of the scene's sun.
---@param forward Vector3
function ShadowProjector:SetLightForward(forward) end

---Names the layers that cast shadows.
---@param layerNames string[]|List<string>?
function ShadowProjector:SetCullingMasks(layerNames) end

---Writes the frame rate and memory figures into a UI text about once a second.
---@class ShowFPS : Engine.Behaviour
---@field fpsMeasuringDelta number # Seconds for each measurement.
---@field text Engine.UI.Text?
ShowFPS = {}

---Shows the line in release builds too if the value is exactly "true".
---@param value string
function ShowFPS.SetSwich(value) end

---A menu whose items slide out while the toggle on its object is on.
---@class ShrinkButton : Engine.Behaviour
ShrinkButton = {}

---Stops the running animation where it is.
function ShrinkButton:ClearTween() end

---@return integer # 1 if an item that is active shows its dot, else 0.
function ShrinkButton:GetRedPoint() end

function ShrinkButton:CheckRedPoint() end

---A subscription to a `Signal`; disposing it more than once does no harm.
---@class SignalHandle
SignalHandle = {}

function SignalHandle:Dispose() end

---A blob shadow: a quad on the ground below the object, which shrinks with height and gives way to real-time shadows.
---@class SimpleShadow : Engine.Behaviour
---@field ShadowMaterial Engine.Material? # Shadows with the same material are drawn as one mesh.
---@field ShadowSize Vector2 # The width and the length of the quad while the object stands on the ground.
---@field GroundMask integer # The layers that count as ground. The topmost surface is taken, also if it is above the object.
---@field Offset number # The height of the quad above the ground.
---@field ScaleDistance number # How fast the quad shrinks: at 1 it has half its size when the object is a metre up.
SimpleShadow = {}

---Sets a material that takes effect when the shadow is next enabled.
---@param material Engine.Material?
function SimpleShadow:RawSetShadowMaterial(material) end

---Holds the material sets of a skinned part's prefab.
---@class SkinActorRender : Engine.Behaviour
SkinActorRender = {}

do
---Makes the scene's sky a vertical gradient with a sun glow, a moon and stars, and can cross-fade to another gradient.
---@class Sky : Engine.Behaviour
---@field SkyboxShader Engine.Shader?
---@field SkyGradient Engine.Gradient # From the horizon up.
---@field TextureSize integer
---@field SunColor Color # Black switches the sun off.
---@field SunOffset number
---@field MoonTex Engine.Texture2D?
---@field MoonRotX number
---@field MoonRotY number
---@field MoonSize number
---@field MoonAlpha number
---@field SpaceTex Engine.Cubemap?
---@field SpaceRotX number
---@field SpaceRotY number
---@field SpaceRotZ number
---@field SpaceAlpha number
---@field Stretch number # Higher values squeeze the gradient towards the horizon.
---@field Exposure number
local class = {}

---@param gradient Engine.Gradient?
function class:SetGradient(gradient) end

---@param gradient Engine.Gradient?
function class:StartBlending(gradient) end

---@param factor number
function class:UpdateBlending(factor) end

---Makes the target gradient the sky's own.
function class:StopBlending() end

---Applies an edited gradient.
function class:OnValidate() end
end

---Gives all renderers on its object and below it the same sorting order.
---@class SortingOrderOverrider : Engine.Behaviour
---@field SortingOrder integer
SortingOrderOverrider = {}

---A set of sprites that are found by name.
---@class SpriteAtlas : Engine.DataAsset
---@field spriteCount integer # Read-only.
SpriteAtlas = {}

---The sprite with this name, or null.
---@param name string
---@return Engine.Sprite?
function SpriteAtlas:GetSprite(name) end

---All sprites that are there; each missing one is reported.
---@return List<Engine.Sprite>
function SpriteAtlas:GetSprites() end

do
---Free flight through a scene: while the left button or a finger is held, dragging looks around and W, A, S and D move.
---@class SrpEngine.Analyze.FlyCamera : Engine.Behaviour
---@field mainSpeed number # Metres a second.
---@field shiftAdd number # Metres a second that are gained in each second with Shift.
---@field maxShift number # The speed limit on each axis with Shift.
---@field camSens number # Degrees for each pixel.
local class = {}
end

do
---Turns the Lua memory measurements that scripts report around their calls into a tree of profiler samples.
---@class SrpEngine.Analyze.LuaMemProflier
---@field Open boolean # While this is false, every operation does nothing. Static.
---@field Samples List<SrpEngine.Analyze.LuaMemProflier.Sample> # The samples of the last report, each followed by those nested in it. Static. Read-only.
local class = {}

function class.StartNewFrame() end

---@param className string # The measured function's class.
---@param funcName string # Its name.
---@param memCount number # The size of the Lua heap in KB.
function class.Begin(className, funcName, memCount) end

---@param className string # The measured function's class.
---@param funcName string # Its name.
---@param memCount number # The size of the Lua heap in KB.
function class.End(className, funcName, memCount) end

function class.ReportToProflier() end
end

do
---One reported call.
---@class SrpEngine.Analyze.LuaMemProflier.Sample
---@field Name string # Its class, function and allocation.
---@field Depth integer # 0 for a top-level call.
---@field Weight integer # Its fraction of the frame's allocation, times the precision.
local class = {}

---One reported call.
---@param Name string # Its class, function and allocation.
---@param Depth integer # 0 for a top-level call.
---@param Weight integer # Its fraction of the frame's allocation, times the precision.
---@return SrpEngine.Analyze.LuaMemProflier.Sample
function class.New(Name, Depth, Weight) end
end

do
---The triangle profiler: it shows how many triangles the registered renderers draw in each screen tile. F7 toggles it.
---@class SrpEngine.Analyze.RendererProfilerMgr
---@field Instance SrpEngine.Analyze.RendererProfilerMgr # Static. Read-only.
---@field OpenScreenTile boolean # Whether cycles run and their result is drawn.
local class = {}

---@param renderer any
function class:Register(renderer) end

---@param renderer any
function class:UnRegister(renderer) end

---@param list any[]|List<any>
function class:GetRenderers(list) end

---@param sums integer[]|List<integer>
---@param tileCount integer
function class:FlushScreenTile(sums, tileCount) end

---Ends the profiler; the next use of `Instance` creates a new one.
function class:Dispose() end
end

do
---Hands a scene's clusters to the cluster renderer. Of several, the one enabled last is drawn.
---@class SrpEngine.Cluster.SRPCluster : Engine.Behaviour
---@field clusterData Engine.DataAsset?
local class = {}

---@param isRefreshNow boolean
function class:SetDirty(isRefreshNow) end

---Hands the data over or withdraws it, but never that of another scene.
function class:TryRefresh() end
end

do
---Settings of the cluster renderer, which draws baked scenes as triangle clusters culled on the GPU.
---@class SrpEngine.ClusterSetting : Engine.DataAsset
---@field useCluster boolean
---@field cullingShader Engine.EngineObject?
---@field useTriangleCulling boolean
---@field triangleCullingShader Engine.EngineObject?
---@field cullingSize SrpEngine.ClusterSetting.CullingSizeSetting
---@field earlyZ SrpEngine.ClusterSetting.EarlyZSetting
---@field isDirty boolean
local class = {}

---Also keeps the depth pass from drawing what the main pass would cull.
function class:MarkDirty() end
end

do
---@class SrpEngine.ClusterSetting.CullingSizeSetting
---@field useSizeCulling boolean
---@field sizeSetting SrpEngine.ClusterSetting.SizeSetting
local class = {}
end

do
---Settings of the depth pre-pass.
---@class SrpEngine.ClusterSetting.EarlyZSetting
---@field useEarlyZ boolean
---@field includeAlphaTest boolean
---@field useSizeCulling boolean
---@field sizeSetting SrpEngine.ClusterSetting.SizeSetting
local class = {}
end

do
---The smallest size drawn, in pixels, at two distances.
---@class SrpEngine.ClusterSetting.SizeSetting
---@field nearDistance number
---@field nearSize number
---@field farDistance number
---@field farSize number
local class = {}
end

do
---Which tests compute shaders cull by.
---@class SrpEngine.Culling.CullingSetting : Engine.DataAsset
---@field hiz SrpEngine.Culling.HizSetting
---@field sizeCulling SrpEngine.Culling.SizeSetting
---@field useFrustum boolean
local class = {}
end

do
---Hi-Z occlusion culling against the previous frame's depth.
---@class SrpEngine.Culling.HizSetting
---@field useHiz boolean
---@field isGPUDriven boolean # Builds the pyramid with compute kernels instead of blits.
---@field genHizMipmapCS Engine.EngineObject?
---@field genHizMipmap Engine.Shader?
---@field hizResolution integer
---@field maxMipmapCount integer
local class = {}
end

do
---Screen-size culling in compute shaders.
---@class SrpEngine.Culling.SizeSetting
---@field useSize boolean
---@field cullingNear number # Nothing nearer than this is culled by size, in metres.
---@field screenSizeCulling number # The fraction of the viewport below which objects are culled.
local class = {}
end

SrpEngine = {}

---What the two day/night clocks share: the time, and the curves that give the light and the fog for each moment of the day.
---@class SrpEngine.DayNightClock : Engine.Behaviour
---@field isUpdate boolean # The clock runs by itself; while it doesn't, `dayNightProg` sets the time.
---@field isFeatureUpdate boolean # The time is applied to the scene.
---@field dayNightProg number # The time of day from 0 to 1.
---@field dayNightTimeSpeed number # Clock seconds per second.
---@field dayNightTime number # The time of day in clock seconds.
---@field timeLength number # The length of a day in clock seconds.
---@field sunLight Engine.Light?
---@field mainLightAngle Engine.AnimationCurve? # The sun's elevation as a fraction of 180 degrees. It wraps at 1, so the same light can cross the night sky as the moon.
---@field mainLightAngleY number # The sun's heading in degrees.
---@field mainLightColor Engine.Gradient?
---@field mainLightStrength Engine.AnimationCurve? # The strength of the sun's shadows.
---@field mainLightIntensity Engine.AnimationCurve?
---@field nfFog Engine.Gradient? # The colour of the distance fog.
---@field heightFogNear Engine.Gradient?
---@field heightFogFar Engine.Gradient?
---@field grassColor Engine.Gradient?
---@field skyColor Engine.Gradient?
---@field lightmapLerp Engine.AnimationCurve? # Maps the position between two lightmaps to their blend factor.
---@field dayNightTexCount integer # The number of lightmaps in the atlas: 2 or 4. Any other turns the blend off.
SrpEngine.DayNightClock = {}

do
---Parks a scene's animated objects while they are out of sight.
---@class SrpEngine.DynLOD.DynLODAnimatorSRPScene : Engine.Behaviour
---@field dynLodAniCullingRoot Engine.GameObject?
---@field dynLodAniCullingRootBack Engine.GameObject?
---@field sceneLODsData Engine.DataAsset?
---@field sceneData Engine.DataAsset?
local class = {}
end

do
---Parks a scene's effects while the camera's visibility cell hides them.
---@class SrpEngine.DynLOD.DynLODEffectSRPScene : Engine.Behaviour
---@field dynLodEffectCullingRoot Engine.GameObject?
---@field dynLodEffectCullingRootBack Engine.GameObject?
---@field sceneLODsData Engine.DataAsset?
---@field sceneData Engine.DataAsset?
local class = {}
end

---What scripts see of components that attach a prefab instance to their object.
---@class SrpEngine.IGameObjectAttach : Engine.Behaviour
---@field attachPrefab Engine.GameObject? # The prefab. Read-only.
SrpEngine.IGameObjectAttach = {}

do
---Gives a scene's static meshes their levels of detail, through a CPU or GPU culler as the settings say.
---@class SrpEngine.LOD.SRPSceneLOD : Engine.Behaviour
---@field lodCullingRoot Engine.GameObject? # Where the baked paths start; this object if null.
---@field lodData Engine.DataAsset?
---@field srpSceneData Engine.DataAsset?
---@field useEvalute boolean # Estimates screen sizes from distance, instead of projecting the bounds. Only the CPU culler has the choice.
local class = {}

---Meshes of an earlier loader are taken off the renderers and given back to it.
---@param assetLoader SrpEngine.Modules.IAssetLoader?
function class:SetAssetLoader(assetLoader) end

---@param isRefreshNow boolean
function class:SetDirty(isRefreshNow) end

---@return Engine.GameObject
function class:GetLodCullingRoot() end

---@return boolean
function class:IsUseGpuDrivenInSetting() end

---@return boolean
function class:IsOffInSetting() end

---Replaces the culler if the component is dirty.
function class:TryRefresh() end

---Appends the lightmaps of the reduced levels to the lightmap table.
function class:UpdateLodLightMaps() end
end

SrpEngine.Lightmap = {}

---The day/night clock of a scene, which scripts can run, stop, scrub, and move to a time and back.
---@class SrpEngine.Lightmap.DayNightStartup : SrpEngine.DayNightClock
---@field sunMove boolean # The clock turns the sun.
---@field sunColor Engine.Gradient?
SrpEngine.Lightmap.DayNightStartup = {}

---Runs forward to a time, through midnight if need be, and stays there until `MoveBack`.
---@param time number # The target in clock seconds.
---@param speed number # Clock seconds per second.
function SrpEngine.Lightmap.DayNightStartup:MoveToTime(time, speed) end

---Undoes the latest move at its speed; then the clock runs again.
function SrpEngine.Lightmap.DayNightStartup:MoveBack() end

function SrpEngine.Lightmap.DayNightStartup:Stop() end

---Lets the clock run again.
function SrpEngine.Lightmap.DayNightStartup:Steam() end

do
---Level-of-detail and distance culling settings. Sizes are fractions of the viewport, distances are in metres.
---@class SrpEngine.LodSetting : Engine.DataAsset
---@field loadSetting SrpEngine.LodSetting.LoadSetting
---@field cpuCullingSetting SrpEngine.LodSetting.CpuCullingSetting
---@field gpuCullingSetting SrpEngine.LodSetting.GpuCullingSetting
---@field analyze SrpEngine.LodSetting.LodAnalyze
---@field useGPUDriven boolean # Compute shaders choose the levels, if the GPU can read them back.
---@field useLodMat boolean
---@field isDirty boolean
local class = {}

function class:MarkDirty() end
end

do
---@class SrpEngine.LodSetting.CpuCullingSetting
---@field screenSizeMulFactor number
---@field screenSizeMatMulFactor number
---@field screenSizeAnimatorMulFactor number
---@field cullMulFactor number
---@field levelOffset integer # Added to every level that is chosen.
---@field jobDelayFrame integer # Frames between two LOD updates.
---@field updateSceneObjPerFrame integer # Renderers that change in one frame; below 1 all of them.
---@field minDistance number
---@field minCullDistance number # Nothing nearer than this is skipped.
---@field minAnimatorCullDistance number
---@field shaderMidSize number
---@field minShaderMidDistance number
---@field sync boolean
---@field materialSetting SrpEngine.LodSetting.MaterialSetting
local class = {}
end

do
---@class SrpEngine.LodSetting.CullingSetting
---@field distance number
---@field opaqueCullMulFactor number
---@field alphaTestCullMulFactor number
local class = {}
end

do
---@class SrpEngine.LodSetting.GpuCullingSetting
---@field cullingShader Engine.EngineObject?
---@field screenSizeMulFactor number
---@field cullMulFactor number
---@field shaderMidLodDistance number
---@field shaderMidLodScreenSizeMulFactor number
---@field shadowCasterScreenSizeMulFactor number
---@field budgetPerFrame integer # The cost that one frame may spend: 10 for a change of state, 100 for a mesh swap; below 1 there is no limit.
---@field minDistance number
local class = {}
end

do
---How meshes of other levels are loaded.
---@class SrpEngine.LodSetting.LoadSetting
---@field loadMeshPerFrame integer
---@field asyncLoadThreadCount integer
---@field cacheTime integer # Seconds that an unused mesh stays loaded.
local class = {}
end

do
---@class SrpEngine.LodSetting.LodAnalyze
---@field off boolean # Everything keeps its full detail.
local class = {}
end

do
---The thresholds at which renderers switch to cheaper materials.
---@class SrpEngine.LodSetting.MaterialSetting
---@field openLowMaterial boolean
---@field minDistance number # Nothing nearer than this changes its material.
---@field maxMidDistance number
---@field maxLowDistance number
---@field midScreenSize number
---@field lowScreenSize number
local class = {}
end

do
---The limits of each pool.
---@class SrpEngine.Modules.AssetABDelegateLoader.LoadSetting
---@field loadAssetPerFrame integer # Loads that may start in one frame.
---@field asyncLoadThreadCount integer # Asynchronous loads that may run at once.
---@field cacheTime number # Seconds that a released asset stays cached.
local class = {}
end

do
---How render modules load assets without knowing where bundles come from. A load returns its session number, and its callback gets the object, or null if it failed.
---@class SrpEngine.Modules.IAssetLoader
local class = {}

---@param bundleName string
---@param assetName string
---@param subAssetName string
---@param type table
---@param callback fun(obj: Engine.EngineObject?)
---@return integer
function class:LoadObject(bundleName, assetName, subAssetName, type, callback) end

---@param bundleName string
---@param assetName string
---@param subAssetName string
---@param type table
---@param callback fun(obj: Engine.EngineObject?)
---@return integer
function class:LoadObjectAsync(bundleName, assetName, subAssetName, type, callback) end

---Gives back one reference to a loaded object.
---@param obj Engine.EngineObject
function class:ReleaseObject(obj) end

---Cancels a load's callback; its object is released when it arrives.
---@param session integer
function class:StopLoad(session) end
end

SrpEngine.Modules = {}

---Lists an effect's renderers and hides each by quality level, screen size, distance and particle size. The methods that `Effects` calls return their cost in its budget.
---@class SrpEngine.Modules.SRPEffect : Engine.Behaviour
---@field assetMask integer
---@field cullingFlag integer
---@field cullingNear number # Within this distance nothing is culled by screen size; 0 takes the pipeline's setting.
---@field screenSizeCulling number # The relative screen height below which a renderer is culled; 0 takes the pipeline's setting.
---@field cullingDistance number # Beyond this distance the effect is hidden; 0 takes the pipeline's setting.
---@field prefabName string? # Effects with the same name share a sorting offset.
---@field cullingRendererList List<SrpEngine.Modules.SRPEffect.RenderCullingItem>
SrpEngine.Modules.SRPEffect = {}

---The creation callback, which scripts call again after they have filled the component.
function SrpEngine.Modules.SRPEffect:OnCreate() end

function SrpEngine.Modules.SRPEffect:OnDestroy() end

function SrpEngine.Modules.SRPEffect:OnEnable() end

function SrpEngine.Modules.SRPEffect:OnDisable() end

---Adds an offset to the sorting order of every renderer, once in the effect's life.
---@param startOrder integer
---@return integer # The number of renderers changed.
function SrpEngine.Modules.SRPEffect:UpdateRendererOrder(startOrder) end

---@param setting SrpEngine.ModulesSetting.EffectSetting
---@param cameraPos Vector3
---@return integer
function SrpEngine.Modules.SRPEffect:UpdateCullingDistance(setting, cameraPos) end

function SrpEngine.Modules.SRPEffect:TryDisableCllingDistance() end

---Hides the finest renderers first as the camera recedes, up to those of average size.
---@param setting SrpEngine.ModulesSetting.EffectSetting
---@param cameraPos Vector3
---@return integer
function SrpEngine.Modules.SRPEffect:UpdatePartilceAvageSize(setting, cameraPos) end

function SrpEngine.Modules.SRPEffect:TryDisablePartilceAvageSize() end

---Lowers the level by the first matching item of the settings that the effect is far enough for.
---@param setting SrpEngine.ModulesSetting.EffectSetting
---@param cameraPos Vector3
---@param level integer
---@return integer
function SrpEngine.Modules.SRPEffect:UpdateQualityLod(setting, cameraPos, level) end

function SrpEngine.Modules.SRPEffect:TryDisableQualityLod() end

---Has the boxes registered anew at the next visit.
function SrpEngine.Modules.SRPEffect:SetDirtyCulling() end

---@param setting SrpEngine.ModulesSetting.EffectSetting
---@return integer
function SrpEngine.Modules.SRPEffect:TryEnableCulling(setting) end

---Updates the boxes if the effect has moved or changed its scale.
---@param setting SrpEngine.ModulesSetting.EffectSetting
---@return integer
function SrpEngine.Modules.SRPEffect:TryCalcBounds(setting) end

---@param isResetRender boolean # Shows the renderers again that only this test had hidden.
---@return integer
function SrpEngine.Modules.SRPEffect:TryDisableCulling(isResetRender) end

---Takes the screen-size result of the renderer with the index `param`.
---@param active boolean
---@param param integer
---@return integer
function SrpEngine.Modules.SRPEffect:OnCullingInvoke(active, param) end

---Shows every renderer, whatever the tests say.
function SrpEngine.Modules.SRPEffect:DisableOptimizeInUI() end

function SrpEngine.Modules.SRPEffect:ResumeOptimizeInUI() end

---Takes the pipeline's level, which acts while no override is set.
---@param level integer
---@return integer
function SrpEngine.Modules.SRPEffect:SetQualityLevel(level) end

---Pins the effect to a level; a negative one follows the pipeline again.
---@param level integer
function SrpEngine.Modules.SRPEffect:SetOverrideQualityLevel(level) end

---Replaces the set of tests in force by these `CalcRenderingFlag` bits; a negative value ends that.
---@param flag integer
function SrpEngine.Modules.SRPEffect:SetOverrideCalcRenderingFlag(flag) end

---@param forceRendereringOff boolean
function SrpEngine.Modules.SRPEffect:SetForceRendereringOff(forceRendereringOff) end

---Gives every renderer its bits; scripts may have lengthened the list since the last call.
function SrpEngine.Modules.SRPEffect:TryCreateRenderingFlags() end

do
---One renderer of the effect.
---@class SrpEngine.Modules.SRPEffect.RenderCullingItem
---@field renderer Engine.Renderer?
---@field size number # The typical size of its particles, in metres.
local class = {}

---One renderer of the effect.
---@param renderer Engine.Renderer?
---@param size number
---@return SrpEngine.Modules.SRPEffect.RenderCullingItem
function class.New(renderer, size) end
end

do
---The modules that keep the cost of scenes, effects and actors down.
---@class SrpEngine.ModulesSetting : Engine.DataAsset
---@field desc string
---@field assetMaskNames List<string> # What the bits of the asset masks below stand for.
---@field boundsCPUCulling any
---@field effect SrpEngine.ModulesSetting.EffectSetting
---@field sceneObjBoundsCullingSetting any
---@field actorSetting SrpEngine.ModulesSetting.ActorSetting
---@field sceneSetting any
---@field dynamicResoluction any
---@field dynamicSortingOrderSetting any
local class = {}

function class:MarkDirty() end
end

do
---How much detail characters get.
---@class SrpEngine.ModulesSetting.ActorSetting
---@field isDirty boolean
---@field useActorLod boolean
---@field screenSizeFactor number
---@field minDistance number
---@field flag integer
---@field budgetPerFrame integer
local class = {}
end

do
---Which effects are skipped or simplified. Lists are searched for an item whose mask has a bit in common with the effect's.
---@class SrpEngine.ModulesSetting.EffectSetting
---@field isDirty boolean
---@field budgetPerFrame integer
---@field useOrder boolean # Gives effects sorting orders.
---@field useCulling boolean
---@field cullings List<any>
---@field useDistanceCulling boolean
---@field cullingDistances List<any>
---@field useQualityLod boolean
---@field qualityLods List<any>
---@field useAvageSizeCulling boolean # Culls effects whose parts are small on average.
---@field avageSizeCullingDitance List<integer>
---@field avageSizeCountLimit integer
---@field avageSizeCalceSizeLimit integer
local class = {}
end

do
---Publishes the visibility set of the cell that holds the main camera. Outside all cells everything is visible.
---@class SrpEngine.PVS.SRPSceneOcclusionCulling : Engine.Behaviour
---@field data Engine.DataAsset?
---@field enable boolean
---@field Instance SrpEngine.PVS.SRPSceneOcclusionCulling? # Of the enabled components, the one that was enabled last. Static. Read-only.
---@field Enable boolean
local class = {}

---@param enable boolean
function class.SetEnable(enable) end

---Whether a scene object can be seen from the camera's cell; true for those that the set doesn't know.
---@param sceneIndex integer
---@return boolean
---@overload fun(sceneObject: Engine.GameObject?, sceneIndex: integer): boolean
function class.IsOcclusionVisible(sceneIndex) end

---Whether planar reflections deserve their full quality in the camera's cell.
---@return boolean
function class.IsPlanarHighQuality() end
end

SrpEngine.PinchFace = {}

---The skeleton of a face and its clips, in the form in which the face shader animates it.
---Exists after `require("SrpEngine.PinchFace.AnimData")`.
---@class SrpEngine.PinchFace.AnimData : Engine.DataAsset
---@field boneCount integer
SrpEngine.PinchFace.AnimData = {}

---How many bones move a vertex of a face mesh.
---Exists after `require("SrpEngine.PinchFace.BonesInfCount")`.
---@enum SrpEngine.PinchFace.BonesInfCount
SrpEngine.PinchFace.BonesInfCount = {
  Two = 0,
  Four = 1,
}

---Customises one face: bone offsets, lips, eyebrows and eyes. The face shader does the skinning and animation; this class only feeds its materials. The owner calls `Update` once per frame.
---Exists after `require("SrpEngine.PinchFace.PinchFace")`.
---@class SrpEngine.PinchFace.PinchFace
SrpEngine.PinchFace.PinchFace = {}

---@param animData SrpEngine.PinchFace.AnimData
---@param skinRoot Engine.GameObject
---@param faceMaterial Engine.Material
---@param eyeMaterial Engine.Material
---@param bonesInfCount SrpEngine.PinchFace.BonesInfCount
---@param animClipName string
---@return SrpEngine.PinchFace.PinchFace
---@overload fun(animData: SrpEngine.PinchFace.AnimData, skinnedRenderer: Engine.SkinnedMeshRenderer?, faceMaterial: Engine.Material, eyeMaterial: Engine.Material, bonesInfCount: SrpEngine.PinchFace.BonesInfCount, animClipName: string): SrpEngine.PinchFace.PinchFace
function SrpEngine.PinchFace.PinchFace.New(animData, skinRoot, faceMaterial, eyeMaterial, bonesInfCount, animClipName) end

---Plays a clip from its start; an unknown name plays the first. The bone offsets stay.
---@param animClipName string
function SrpEngine.PinchFace.PinchFace:PlayAnim(animClipName) end

function SrpEngine.PinchFace.PinchFace:ResetPinchFace() end

---Sends the offsets to the material if they have changed.
function SrpEngine.PinchFace.PinchFace:Update() end

---Called when the screen closes. Nothing has to be undone: the face keeps its shape.
function SrpEngine.PinchFace.PinchFace:ExitPinchFace() end

---Offsets a bone in the space of the mesh. An index that the face doesn't have is ignored.
---@param boneIndex integer
---@param offsetPos Vector3
---@param euler Vector3
---@param offsetScale Vector3
function SrpEngine.PinchFace.PinchFace:SetBone(boneIndex, offsetPos, euler, offsetScale) end

---@param color Color
function SrpEngine.PinchFace.PinchFace:SetLipsColor(color) end

---@param texture Engine.Texture2D?
function SrpEngine.PinchFace.PinchFace:SetLipsTexture(texture) end

---@param texture Engine.Texture2D?
function SrpEngine.PinchFace.PinchFace:SetEyeBrowTexture(texture) end

---@param texture Engine.Texture2D?
function SrpEngine.PinchFace.PinchFace:SetEyeTexture(texture) end

---@param scale number
function SrpEngine.PinchFace.PinchFace:SetEyeScale(scale) end

---@param offset Vector2
function SrpEngine.PinchFace.PinchFace:SetEyeOffset(offset) end

---@param scale number
function SrpEngine.PinchFace.PinchFace:SetEyePupilScale(scale) end

---@param color Color
function SrpEngine.PinchFace.PinchFace:SetEyePupilColor(color) end

do
---Switches that trade order and separate passes for speed.
---@class SrpEngine.PipelineOptimizeSetting : Engine.DataAsset
---@field desc string
---@field useRenderBuffAction boolean # Enables load and store actions for render targets.
---@field useForwardMidLod boolean # Renderers on the layer `DefaultMidLod` get a cheaper pass of their own.
---@field preZSetting SrpEngine.PipelineOptimizeSetting.PreZSetting
---@field sortSettting any
---@field forceUseShaderMid boolean # Everything opaque gets the cheaper pass.
---@field forceRenderUIOpaque boolean # UI cameras draw opaque objects too.
---@field openScenePlanarOcclusionCulling boolean
local class = {}

function class:MarkDirty() end
end

do
---The depth pre-pass, which avoids shading hidden fragments.
---@class SrpEngine.PipelineOptimizeSetting.PreZSetting
---@field usePreZ boolean
---@field onlyAlphaTest boolean # Limits the pre-pass to alpha-tested geometry.
local class = {}
end

do
---Which post-processing effects run.
---@class SrpEngine.PipelinePostProcessingSetting
---@field scenePostProcessing integer # For the main camera.
---@field uiPostProcessing integer # For cameras of the UI.
---@field bloomPrefilterSize integer
---@field bloomPyramidFormat integer
---@field bloomPyramidSize integer # The number of downsampling steps in the bloom pyramid.
local class = {}

---True if any effect is allowed for the camera that is drawn.
---@param context any
---@return boolean
function class:IsOpenPostProcessing(context) end

---@param context any
---@param flag integer
---@return boolean
function class:IsOpenPostComponent(context, flag) end
end

do
---Sizes, formats and the quality level of what the pipeline draws.
---@class SrpEngine.PipelineQualitySetting
---@field qualityLevel integer
---@field isHDR boolean # Intermediate colour targets use an HDR format.
---@field hdrColorFormat integer
---@field colorFormat integer
---@field shaderQuality integer
---@field masterTextureLimit integer # How many top mip levels of textures are skipped; read when the pipeline starts.
---@field mainCameraResolution integer
---@field mainCameraTransparentResolution integer # Transparents are drawn into a separate low-resolution target if this is below the main camera's resolution.
---@field uiCameraResolution integer
---@field mainCameraDepthBit integer # 0 counts as 32.
---@field copyDepthBit integer
---@field uiCameraDepthBit integer # 0 counts as 32.
---@field useHighQualityLevel boolean # Shows everything that the best level shows, whatever the level is.
local class = {}
end

do
---The main light's shadows.
---@class SrpEngine.PipelineShadowSetting
---@field isSupportShadow boolean
---@field isSupportSoftShadow boolean
---@field renderingLayerMask integer # The rendering layers that cast shadows.
---@field shadowDepthBias number # The shadow bias, in shadow-map texels.
---@field shadowNormalBias number # The shadow bias, in shadow-map texels.
---@field shadowDistance number # In metres.
---@field shadowCascades integer
---@field csSplit1 number # Where the first cascade ends, in percent of the shadow distance.
---@field csSplit2 number
---@field csSplit3 number
---@field shadowResolution integer
---@field useScreenShadow boolean # Resolves shadows in screen space instead of sampling them in each surface shader.
---@field useScreenSoftShadow boolean
---@field screenShadowShader Engine.Shader?
---@field screenShadowIntensity number
---@field screenShadowColor Color
local class = {}

---Brings the splits into an order that the cascades can work with.
---@param context any
function class:Update(context) end

---@return integer
function class:GetCascadesCount() end

---@return integer
function class:GetShadowMapRTSize() end
end

do
---All settings of the render pipeline. A file may leave any of them out: groups and assets that it doesn't name have their default values.
---@class SrpEngine.QelRenderPipelineAsset : Engine.DataAsset
---@field builtinResources Engine.DataAsset
---@field userResources Engine.DataAsset? # Overrides the built-in resources wherever it provides one.
---@field srpFeaturesSetting Engine.DataAsset
---@field featuresSetting Engine.DataAsset
---@field terrainSetting Engine.DataAsset
---@field clusterSetting SrpEngine.ClusterSetting
---@field cullingSetting SrpEngine.Culling.CullingSetting
---@field modulesSetting SrpEngine.ModulesSetting
---@field lodSetting SrpEngine.LodSetting
---@field optimizeSetting SrpEngine.PipelineOptimizeSetting
---@field gpuDrivenFlag integer
---@field depthmap integer
---@field shadow SrpEngine.PipelineShadowSetting
---@field postProcessing SrpEngine.PipelinePostProcessingSetting
---@field quality SrpEngine.PipelineQualitySetting
---@field analyzeSetting any
---@field renderFeatures List<Engine.DataAsset?> # Features that are assets themselves; null entries are skipped.
---@field RenderingLayerNames List<string> # The names of the 32 bits of `RenderingLayerMask`. Read-only.
---@field DefaultMaterial Engine.Material? # For renderers without a material. Read-only.
---@field DefaultParticleMaterial Engine.Material? # Read-only.
---@field DefaultTerrainMaterial Engine.Material? # Read-only.
---@field DefaultUiMaterial Engine.Material? # Read-only.
---@field DefaultShader Engine.Shader? # Read-only.
---@field TerrainDetailGrassShader Engine.Shader? # Read-only.
---@field SupportsShadows boolean # Whether the pipeline draws real-time shadows with these settings. Read-only.
local class = {}

---Call this after changing settings, so that modules rebuild what they derived from them.
function class:MarkDirty() end

---Hands the settings to the context of a new frame.
---@param context any
function class:GetSetting(context) end

---Registers the listed features anew if the list or one of them has changed.
function class:TryAddConfigureFeatures() end

---@return any
function class:CreatePipeline() end
end

do
---The host of the render engine: starts and ends its modules and drives them frame by frame.
---@class SrpEngine.SRPEngine : Engine.Behaviour
---@field IsEngineRunning boolean # Whether the modules are started. Until then every frame is black. Static. Read-only.
local class = {}

---Has an asset unloaded when the game restarts, or already when the scene changes.
---@param asset Engine.EngineObject
---@param unloadWhenSceneChange boolean
function class.AddAsset(asset, unloadWhenSceneChange) end

---@param asset Engine.EngineObject
function class.RemoveAsset(asset) end

---Another scene is about to be loaded.
function class.OnPrepareChangeScene() end

---The game is about to restart.
function class.UnloadAllAssets() end

---The start of the program: called once, after its first scene was loaded.
function class.OnRuntimeInitializeOnLoadMethod() end

---Starts the modules, unless they run already.
function class.StartUpEngine() end

---Ends the pipeline and then the modules, in the reverse order of their start. What is drawn from now on is black.
function class.DisposeEngine() end

---Makes the scene object that carries the host, if there is none.
function class.CheckRuntimeInstance() end

---The active pipeline asset; null if another kind of pipeline draws.
---@return SrpEngine.QelRenderPipelineAsset?
function class.GetPipelineAsset() end

---Makes the current camera target black, at once.
function class.ClearColor() end

---Ends this kind of pipeline, if it is in use.
function class.EnsureDisposePipeline() end

---@param routine any
---@return Engine.Routine? # The running routine; null while there is no host.
function class.ExecuteStartCoroutine(routine) end

---@param routine Engine.Routine
function class.ExecuteStopCoroutine(routine) end

function class.ExecuteStopAllCoroutines() end
end

do
---The root component of a map: registers its instance lists, sorting orders and proxy renderers while it is enabled.
---@class SrpEngine.SRPScene : Engine.Behaviour
---@field assetMask integer # The asset's category, for authoring tools.
---@field instancingObjectsBake Engine.GameObject? # The objects that `instances` were made from, for authoring tools.
---@field sceneData Engine.DataAsset?
---@field modelsRoot Engine.GameObject? # The parent of the static models.
---@field sceneLOD SrpEngine.LOD.SRPSceneLOD?
---@field instances List<any>
local class = {}

---@param list any[]|List<any>
function class:SetInstances(list) end
end

---A ring that spreads from this object ever faster, or closes in on it, and greys and tints the world inside.
---@class SrpEngine.SceneEffectGradientSetting : Engine.Behaviour
---@field grayScale number
---@field sceneColor Color
---@field edgeColor Color
---@field edgePow number
---@field edgeWidth number
---@field edgeMoveSpeed number
---@field isReverse boolean
---@field reverseSpeed number
SrpEngine.SceneEffectGradientSetting = {}

---@param pipelineContext any
---@return integer
function SrpEngine.SceneEffectGradientSetting:GetAttributeFlag(pipelineContext) end

---@param pipelineContext any
---@return boolean
function SrpEngine.SceneEffectGradientSetting:OnCheckTrigger(pipelineContext) end

---@param passEvent integer
---@param pipelineContext any
function SrpEngine.SceneEffectGradientSetting:Execute(passEvent, pipelineContext) end

do
---Lets scripts switch loaded terrains between the GPU-driven and the CPU renderers of the active pipeline asset.
---@class SrpEngine.Terrain.TerrainPaths
---@field IsGroundGpuDriven boolean # Static.
---@field AreDetailsGpuDriven boolean # Static.
local class = {}
end

SrpEngine.WebGL = {}

---Compiles the shaders of a warm-up bundle ahead of their first use, in steps with pauses between them.
---@class SrpEngine.WebGL.ShaderWarmup
SrpEngine.WebGL.ShaderWarmup = {}

---@return SrpEngine.WebGL.ShaderWarmup
function SrpEngine.WebGL.ShaderWarmup.New() end

---Queues one prepared material for each shader that the bundle's settings list.
---@param bundle Engine.Bundle
function SrpEngine.WebGL.ShaderWarmup.Initialize(bundle) end

function SrpEngine.WebGL.ShaderWarmup.Clear() end

---Begins after a delay and pauses for an interval after each step, both in seconds of real time.
---@param delay number
---@param interval number
function SrpEngine.WebGL.ShaderWarmup.StartWarmup(delay, interval) end

function SrpEngine.WebGL.ShaderWarmup.StopWarmup() end

---Warms what is left with hardly a pause, then calls back.
---@param callback (fun())?
function SrpEngine.WebGL.ShaderWarmup.WamrupAll(callback) end

---@return boolean
function SrpEngine.WebGL.ShaderWarmup.IsAllWamupComplete() end

---The step of a frame: when it is due, it warms shaders for up to half a second, but at least one.
function SrpEngine.WebGL.ShaderWarmup.Update() end

---Compiles the listed variants of a material's shader now, unless that was done before.
---@param material Engine.Material?
function SrpEngine.WebGL.ShaderWarmup.InternalWarmup(material) end

Std = {}

Std.Collections = {}

---@class Std.Collections.List_EmojiInfo
Std.Collections.List_EmojiInfo = {}

function Std.Collections.List_EmojiInfo:Clear() end

---@class Std.Collections.List_QZPostProcessEffectSettings
Std.Collections.List_QZPostProcessEffectSettings = {}

---@return List<QZPostProcessing.QZPostProcessEffectSettings>
---@overload fun(capacity: integer): List<QZPostProcessing.QZPostProcessEffectSettings>
---@overload fun(collection: QZPostProcessing.QZPostProcessEffectSettings[]|List<QZPostProcessing.QZPostProcessEffectSettings>): List<QZPostProcessing.QZPostProcessEffectSettings>
function Std.Collections.List_QZPostProcessEffectSettings.New() end

---@param item QZPostProcessing.QZPostProcessEffectSettings
function Std.Collections.List_QZPostProcessEffectSettings:Add(item) end

function Std.Collections.List_QZPostProcessEffectSettings:Clear() end

---@param item QZPostProcessing.QZPostProcessEffectSettings
---@return boolean
function Std.Collections.List_QZPostProcessEffectSettings:Contains(item) end

---@param item QZPostProcessing.QZPostProcessEffectSettings
---@return boolean
function Std.Collections.List_QZPostProcessEffectSettings:Remove(item) end

---@class Std.Collections.List_Sprite
Std.Collections.List_Sprite = {}

---@return List<Engine.Sprite>
---@overload fun(capacity: integer): List<Engine.Sprite>
---@overload fun(collection: Engine.Sprite[]|List<Engine.Sprite>): List<Engine.Sprite>
function Std.Collections.List_Sprite.New() end

---@param item Engine.Sprite
function Std.Collections.List_Sprite:Add(item) end

function Std.Collections.List_Sprite:Clear() end

---@param item Engine.Sprite
---@return boolean
function Std.Collections.List_Sprite:Contains(item) end

---@param item Engine.Sprite
---@return boolean
function Std.Collections.List_Sprite:Remove(item) end

---@class Std.Collections.List_string
Std.Collections.List_string = {}

---@return List<string>
---@overload fun(capacity: integer): List<string>
---@overload fun(collection: string[]|List<string>): List<string>
function Std.Collections.List_string.New() end

---@param item string
function Std.Collections.List_string:Add(item) end

function Std.Collections.List_string:Clear() end

---@param item string
---@return boolean
function Std.Collections.List_string:Contains(item) end

---@param item string
---@return boolean
function Std.Collections.List_string:Remove(item) end

---@class Std.GC
Std.GC = {}

---@param generation integer
---@overload fun()
---@overload fun(generation: integer, mode: integer)
---@overload fun(generation: integer, mode: integer, blocking: boolean)
---@overload fun(generation: integer, mode: integer, blocking: boolean, compacting: boolean)
function Std.GC.Collect(generation) end

Std.IO = {}

---@class Std.IO.Directory
Std.IO.Directory = {}

---@param path string
---@return any
---@overload fun(path: string, unixCreateMode: integer): any
function Std.IO.Directory.CreateDirectory(path) end

---@param path string?
---@return boolean
function Std.IO.Directory.Exists(path) end

---@param path string
---@return List<string>
---@overload fun(path: string, searchPattern: string): List<string>
---@overload fun(path: string, searchPattern: string, searchOption: Std.IO.SearchOption): List<string>
---@overload fun(path: string, searchPattern: string, enumerationOptions: any): List<string>
function Std.IO.Directory.GetFiles(path) end

---@param path string
---@return List<string>
---@overload fun(path: string, searchPattern: string): List<string>
---@overload fun(path: string, searchPattern: string, searchOption: Std.IO.SearchOption): List<string>
---@overload fun(path: string, searchPattern: string, enumerationOptions: any): List<string>
function Std.IO.Directory.GetDirectories(path) end

---@param path string
---@overload fun(path: string, recursive: boolean)
function Std.IO.Directory.Delete(path) end

---The file functions of scripts. Their strings are written and read as they are, also if they aren't text.
---@class Std.IO.File
Std.IO.File = {}

---@param path string?
---@return boolean
function Std.IO.File.Exists(path) end

---@param path string
---@return string
function Std.IO.File.ReadAllText(path) end

---@param path string
---@return string
function Std.IO.File.ReadAllBytes(path) end

---@param path string
---@param contents string?
function Std.IO.File.WriteAllText(path, contents) end

---@param path string
---@param bytes string
function Std.IO.File.WriteAllBytes(path, bytes) end

---@param sourceFileName string
---@param destFileName string
---@param overwrite? boolean
function Std.IO.File.Copy(sourceFileName, destFileName, overwrite) end

---@param sourceFileName string
---@param destFileName string
---@param overwrite? boolean
function Std.IO.File.Move(sourceFileName, destFileName, overwrite) end

---@param path string
function Std.IO.File.Delete(path) end

---@class Std.IO.Path
Std.IO.Path = {}

---@param path string?
---@return string?
function Std.IO.Path.GetDirectoryName(path) end

---@param path string?
---@return string?
function Std.IO.Path.GetExtension(path) end

---@param path string?
---@return string?
function Std.IO.Path.GetFileName(path) end

---@param path string?
---@return string?
function Std.IO.Path.GetFileNameWithoutExtension(path) end

---@enum Std.IO.SearchOption
Std.IO.SearchOption = {
  TopDirectoryOnly = 0,
  AllDirectories = 1,
}

---Escapes what scripts put into an address; a missing value is empty.
---@class Std.Uri
Std.Uri = {}

---@param value string?
---@return string
function Std.Uri.EscapeDataString(value) end

---@param value string?
---@return string
function Std.Uri.UnescapeDataString(value) end

---Reads the files that ship with the game. These never change, so each folder is listed only once.
---@class StreamingAssets
StreamingAssets = {}

---The whole file as 7-bit ASCII; any other byte becomes "?". A missing file is an error.
---@param filePath string
---@return string
function StreamingAssets.ReadAllText(filePath) end

---Whether there is a file or folder of this very name.
---@param filePath string
---@return boolean
function StreamingAssets.Existed(filePath) end

---Gives scripts string lengths and indices in UTF-16 code units, the unit of all text fields of the client.
---@class StringUtil
StringUtil = {}

---@param text string
---@return integer
function StringUtil.GetCharacterCount(text) end

---Part of a text. An emoji counts as two characters or more. If an end cuts one, an invisible character stands for the half, so each part has the length that was asked for, and every loop over a text ends.
---@param text string
---@param start integer
---@param length integer
---@return string
function StringUtil.Substring(text, start, length) end

---@param text string
---@param value string
---@return integer
function StringUtil.LastIndexOf(text, value) end

---What a player has written, for any text that others see: on one line, shortened, and without effect on the markup around it, since its tags and emoji keys show as they are.
---@param text string? # What the player has written.
---@param longest integer # The most characters that are shown; an ellipsis stands for the rest.
---@param allowed? string[]|List<string>? # The keys of emoji that it may have, and "\n" if it may have paragraphs.
---@return string
function StringUtil.PlainText(text, longest, allowed) end

---Textures from bundles.
---@class TexturePool : Brennik.Singleton_Brennik_TexturePool
---@field DefaultReleaseAfterFree number # Seconds that an asset stays loaded without users. Writing it changes all assets that are loaded.
TexturePool = {}

---@return TexturePool
function TexturePool.New() end

---@param assetID AssetID # The texture; ".png" may be left out.
---@param complete fun(obj: Engine.Texture?) # Gets the texture, or null if it can't be loaded; called synchronously if it is already loaded.
---@param isSync? boolean # Completes within a frame if the files are on disk.
function TexturePool:Load(assetID, complete, isSync) end

---How many textures load concurrently while the queue is short.
---@param count integer
function TexturePool:SetMaxLoadingCount(count) end

---Releases one reference.
---@param asset Engine.Texture? # The asset.
---@param destroy? boolean # Unloads the asset now if this was the last one.
function TexturePool:Free(asset, destroy) end

---Unloads all assets without users now.
function TexturePool:ClearAllUnused() end

---Drops all entries without unloading any.
function TexturePool:Clear() end

---Clears the trails below an object when it comes out of a pool, so that they don't streak across the scene, and for scripts after a jump.
---@class TrailRendererController : Engine.Behaviour
TrailRendererController = {}

---Scripts call this after moving the object; trails that have moved far since the last call are cleared.
function TrailRendererController:RefreshTrailRender() end

Tween = {}

---The easing function of a tween; the values are fixed, since data files store them.
---@enum Tween.Ease
Tween.Ease = {
  OutQuad = 0,
  Linear = 1,
  InQuad = 2,
  InOutQuad = 3,
  OutCubic = 4,
  InOutSine = 5,
  OutBack = 6,
}

---Interpolates a value from a start to an end over time. The last step writes exactly the end. It stops, without completing, when the use of its owner ends, or else with the game.
---@class Tween.Tween
---@field IsRunning boolean # Read-only.
---@field Completed Event # Raised once, after the end was written; not if the tween was stopped. Handlers: `fun()`.
Tween.Tween = {}

---Ends the tween where it is.
function Tween.Tween:Stop() end

---@param ease Tween.Ease
---@return Tween.Tween
function Tween.Tween:SetEase(ease) end

---@param count integer # −1 loops forever.
---@param backAndForth? boolean # Yo-yo: every second loop runs backwards.
---@return Tween.Tween
function Tween.Tween:SetLoops(count, backAndForth) end

---Uses unscaled time, so the tween also runs at time scale 0.
---@param real? boolean
---@return Tween.Tween
function Tween.Tween:SetRealTime(real) end

---Stops the tween, without completing it, when this object is destroyed or a pool takes it back.
---@param target Engine.EngineObject
---@return Tween.Tween
function Tween.Tween:SetOwner(target) end

---@param action (fun())?
---@return Tween.Tween
function Tween.Tween:OnComplete(action) end

---Adds an action that runs after each step has written its value.
---@param action (fun())?
---@return Tween.Tween
function Tween.Tween:OnUpdate(action) end

---Starts tweens and advances all of them once a frame.
---@class Tween.Tweens
Tween.Tweens = {}

---@param setter fun(obj: number)
---@param from number
---@param to number
---@param seconds number
---@return Tween.Tween
---@overload fun(setter: (fun(obj: Vector3)), from: Vector3, to: Vector3, seconds: number): Tween.Tween
---@overload fun(setter: (fun(obj: Vector2)), from: Vector2, to: Vector2, seconds: number): Tween.Tween
---@overload fun(setter: (fun(obj: Color)), from: Color, to: Color, seconds: number): Tween.Tween
function Tween.Tweens.Run(setter, from, to, seconds) end

---Tweens a number from the value that the getter returns now.
---@param getter fun(): number
---@param setter fun(obj: number)
---@param to number
---@param seconds number
---@return Tween.Tween
function Tween.Tweens.To(getter, setter, to, seconds) end

---Calls an action after a delay, unless the returned tween is stopped first.
---@param seconds number
---@param action fun()
---@return Tween.Tween
function Tween.Tweens.DelayedCall(seconds, action) end

---Stops all tweens where they are; none completes. Buttons and windows fade on.
function Tween.Tweens.StopAll() end

---Shows one 3D object in a raw image, through a camera of its own, and lets the player turn it by dragging.
---@class UI3DDisplay : Engine.Behaviour
---@field DisplayCamera Engine.Camera?
---@field FitScaleRoot Engine.Transform? # If set, this receives the object, and is scaled to undo the scale of the UI. Read-only.
UI3DDisplay = {}

---@param displayObject Engine.GameObject
---@param position Vector3
---@param rotation Vector3
---@param fieldOfView number
---@param nearClipPlane number
---@param farClipPlane number
function UI3DDisplay:DisplayPerspective(displayObject, position, rotation, fieldOfView, nearClipPlane, farClipPlane) end

---@param displayObject Engine.GameObject
---@param position Vector3
---@param rotation Vector3
function UI3DDisplay:DisplayPerspectiveSimple(displayObject, position, rotation) end

---@param displayObject Engine.GameObject
---@param offset Vector3
---@param position Vector3
---@param rotation Vector3
function UI3DDisplay:DisplayPerspectiveWithOffset(displayObject, offset, position, rotation) end

---@param displayObject Engine.GameObject
---@param position Vector3
---@param rotation Vector3
---@param orthographicSize number
---@param nearClipPlane number
---@param farClipPlane number
function UI3DDisplay:DisplayOrthographic(displayObject, position, rotation, orthographicSize, nearClipPlane, farClipPlane) end

---@param displayObject Engine.GameObject
---@param position Vector3
---@param rotation Vector3
function UI3DDisplay:DisplayOrthographicSimple(displayObject, position, rotation) end

---Shows the object with the local placement and the projection of another camera.
---@param displayObject Engine.GameObject
---@param lookCamera Engine.Camera
function UI3DDisplay:Display(displayObject, lookCamera) end

---Restores the object's renderers and forgets it; it stays where it is in the hierarchy.
function UI3DDisplay:ClearDisplay() end

function UI3DDisplay:ResetRotation() end

---@param rotation Vector3
function UI3DDisplay:SetRotation(rotation) end

---@param scale Vector3
function UI3DDisplay:SetScale(scale) end

---@param dragSpeed integer
function UI3DDisplay:SetDragSpeed(dragSpeed) end

---@param data Engine.EventSystems.PointerEventData
function UI3DDisplay:OnDrag(data) end

---An invisible graphic that shows the 3D models below it between the graphics of a canvas.
---@class UI3DModel : Engine.UI.MaskableGraphic
UI3DModel = {}

---Forces all renderers onto one layer; a negative value goes back to the UI's 3D layers.
---@param layer integer
function UI3DModel:SetOverrideLayer(layer) end

---Shows an object that was placed below this one at its best, and at once.
---@param targetObj Engine.GameObject?
function UI3DModel:OnAddGameobject(targetObj) end

---Restores an object before it is taken away.
---@param targetObj Engine.GameObject?
function UI3DModel:OnRemoveGameObject(targetObj) end

---Has no effect; scripts call it on every widget of a greyed panel.
---@param isGray boolean
function UI3DModel:SetIsGrey(isGray) end

---Whether the nearest rectangular mask clips the models.
---@param isSupportClip boolean
function UI3DModel:SetIsSupportClip(isSupportClip) end

---Turns clipping off until the mask reports its next rectangle.
function UI3DModel:InitiativeSetClipRect() end

---@return Engine.GameObject?
function UI3DModel:GetTarget() end

---@param order integer
---@param orderInterval integer
---@param maxOrder integer
---@return integer incOrder
function UI3DModel:SetOverrideOrder(order, orderInterval, maxOrder) end

---Whether the nearest stencil mask hides the renderers.
---@param isSupportMask boolean
function UI3DModel:SetIsSupportMask(isSupportMask) end

---Points the shadow projector below it at a model in the UI, along the light below it.
---@class UI3DShadow : Engine.Behaviour
UI3DShadow = {}

---@param target Engine.Transform?
function UI3DShadow:SetTarget(target) end

---Keeps a UI element at the position of a transform, and at zero scale while that is inactive.
---@class UIAttachName : Engine.Behaviour
---@field target Engine.Transform?
---@field parent Engine.Transform? # If set, the element copies its local scale.
UIAttachName = {}

---Lets an object be dragged above everything else and dropped on another one, which receives its payload.
---@class UIDrag : Engine.Behaviour
UIDrag = {}

---@param data any
function UIDrag:SetDragData(data) end

---@return any
function UIDrag:GetDragData() end

---@param value boolean
function UIDrag:SetIsCanDrag(value) end

---@param value boolean
function UIDrag:SetIsCanDrop(value) end

---Whether the object returns to where it was when the drag ends.
---@param value boolean
function UIDrag:SetIsResumePos(value) end

---@param cb (fun())?
function UIDrag:ListenBeginDragCallback(cb) end

---@param cb (fun())?
function UIDrag:UnListenBeginDragCallback(cb) end

---@param cb (fun())?
function UIDrag:ListenEndDragCallback(cb) end

---@param cb (fun())?
function UIDrag:UnListenEndDragCallback(cb) end

---@param cb (fun(dragData: any, dragGo: Engine.GameObject))?
function UIDrag:ListenDropCallback(cb) end

---@param cb (fun(dragData: any, dragGo: Engine.GameObject))?
function UIDrag:UnListenDropCallback(cb) end

---@param data Engine.EventSystems.PointerEventData?
function UIDrag:OnBeginDrag(data) end

---@param data Engine.EventSystems.PointerEventData
function UIDrag:OnDrag(data) end

---@param data Engine.EventSystems.PointerEventData?
function UIDrag:OnEndDrag(data) end

---@param data Engine.EventSystems.PointerEventData
function UIDrag:OnDrop(data) end

---Puts the object back into its draw order, and to its position unless that is switched off.
function UIDrag:Resume() end

---An invisible graphic that shows the particles, meshes and trails below it between the graphics of a canvas.
---@class UIEffect : Engine.UI.MaskableGraphic
---@field IsIgnoreTimeScale boolean # Keeps the particles moving while the time scale is zero.
---@field isOffZTest boolean # Draws without the depth test, from the next time that the effect is enabled.
---@field orderOffset integer # Added to the sorting order of every renderer.
UIEffect = {}

---Sets comparison, reference, operation, write mask, read mask and colour mask, or the first few of them.
---@param stencil_value integer[]|List<integer>
function UIEffect:ResumeSteniclOp(stencil_value) end

---Sharpens the textures, until the effect is disabled or moves to another parent.
function UIEffect:SetHDTexture() end

---@return Engine.GameObject?
function UIEffect:GetTarget() end

---@param order integer
---@param orderInterval integer
---@param maxOrder integer
---@return integer incOrder
function UIEffect:SetOverrideOrder(order, orderInterval, maxOrder) end

---Whether the nearest stencil mask hides the renderers.
---@param isSupportMask boolean
function UIEffect:SetIsSupportMask(isSupportMask) end

---The named events of a UI prefab, on its root: event binds raise them and scripts listen.
---@class UIEventTable : Engine.Behaviour
UIEventTable = {}

---@param eventName string
---@param callback (fun(...: any))?
---@return SignalHandle # A handle whose disposal unsubscribes the callback.
function UIEventTable:ListenEvent(eventName, callback) end

---@param eventName string
function UIEventTable:ClearEvent(eventName) end

---Removes all subscribers. The signals stay, so binds that have cached them keep working.
function UIEventTable:ClearAllEvents() end

---Scales a world-space label with its distance from the main camera, and sorts nearer labels above farther ones. The enabled instances take turns, so that one distance is checked in each frame.
---@class UIFollowDistance : Engine.Behaviour
---@field MinDistance number # Up to this distance the label has its full size.
---@field MaxDistance number # Beyond this distance the label is hidden.
---@field TargetTransform Engine.Transform?
UIFollowDistance = {}

---Rescales the label if its target or the camera has moved.
function UIFollowDistance:UpdateDistance() end

---Keeps a UI element at the screen position of a world object, also while that is behind the camera.
---@class UIFollowTarget : Engine.Behaviour
---@field Target Engine.Transform?
---@field Camera Engine.Camera? # The camera that shows the target; the main camera of the moment unless another one is set.
---@field Canvas Engine.Canvas? # The canvas that the element is on.
UIFollowTarget = {}

---Where a UI element has to be, in world space, to cover a point that the camera shows.
---@param position Vector3
---@param camera Engine.Camera
---@param canvas Engine.Canvas
---@param transform Engine.RectTransform
---@return Vector3
function UIFollowTarget.CalculateScreenPosition(position, camera, canvas, transform) end

---A two-colour gradient across a graphic, or across each of its quads.
---@class UIGradient : Engine.UI.MeshEffect
---@field GradientMode UIGradient.GradientModeEnum
---@field GradientDirection UIGradient.GradientDirectionEnum
---@field ColorMode UIGradient.ColorModeEnum
---@field Color1 Color # The colour at the top or left.
---@field Color2 Color
---@field UseGraphicAlpha boolean
UIGradient = {}

---How the gradient is combined with the graphic's colour.
---@enum UIGradient.ColorModeEnum
UIGradient.ColorModeEnum = {
  Override = 0,
  Additive = 1,
  Multiply = 2,
}

---The axis along which the colour changes.
---@enum UIGradient.GradientDirectionEnum
UIGradient.GradientDirectionEnum = {
  Vertical = 0,
  Horizontal = 1,
}

---What the gradient spans: the rectangle, each quad, or the bounds of the mesh.
---@enum UIGradient.GradientModeEnum
UIGradient.GradientModeEnum = {
  GlobalFullRect = 0,
  Local = 1,
  GlobalTextArea = 2,
}

---Greys out the graphic on its object.
---@class UIGrayscale : Engine.Behaviour
---@field GrayScale integer # From 0 for full colour to 255 for fully grey; only the low eight bits count.
UIGrayscale = {}

---Puts a grey material on all graphics below it, effects excepted. Outlined ones are greyed by the shader of their outline.
---@class UIGrey : Engine.Behaviour
UIGrey = {}

---@return boolean
function UIGrey:GetIsGrey() end

---Switching off gives the graphics back what they had before.
---@param isGrey boolean
---@param greyMaterial Engine.Material?
function UIGrey:SetIsGrey(isGrey, greyMaterial) end

---Makes a symmetric image from a sprite that holds its left half, its upper half or its upper left quarter.
---@class UIImageMirror : Engine.UI.MeshEffect
---@field MirrorMode UIImageMirror.MirrorModeType
---@field MinWidth number # Read-only.
---@field PreferredWidth number # Read-only.
---@field FlexibleWidth number # Read-only.
---@field MinHeight number # Read-only.
---@field PreferredHeight number # Read-only.
---@field FlexibleHeight number # Read-only.
---@field LayoutPriority integer # Read-only.
UIImageMirror = {}

function UIImageMirror:CalculateHorizontalInput() end

function UIImageMirror:CalculateVerticalInput() end

---The axes along which the sprite is repeated.
---@enum UIImageMirror.MirrorModeType
UIImageMirror.MirrorModeType = {
  Horizontal = 0,
  Vertical = 1,
  Quad = 2,
}

---The on-screen movement stick. It reports its thumb's offset when it is grabbed, at an interval while held, and when released.
---@class UIJoystick : Engine.Behaviour
---@field OnDragBegin (fun(arg1: number, arg2: number))? # Each receives the x and y of the thumb's offset.
---@field OnDragUpdate (fun(arg1: number, arg2: number))? # Each receives the x and y of the thumb's offset.
---@field OnDragEnd (fun(arg1: number, arg2: number))? # Each receives the x and y of the thumb's offset.
---@field OnIsTouched (fun(arg1: boolean, arg2: integer))? # Receives whether the stick is held, and by which finger.
UIJoystick = {}

---@param cb (fun(arg1: number, arg2: number))?
function UIJoystick:AddDragBeginListener(cb) end

---@param cb (fun(arg1: number, arg2: number))?
function UIJoystick:AddDragUpdateListener(cb) end

---@param cb (fun(arg1: number, arg2: number))?
function UIJoystick:AddDragEndListener(cb) end

---@param cb (fun(arg1: boolean, arg2: integer))?
function UIJoystick:AddIsTouchedListener(cb) end

---@param range number
function UIJoystick:SetDynamicRange(range) end

---Whether the stick stays in place, jumps to every touch, or jumps to touches in the lower left corner.
---@enum UIJoystick.JoystickMode
UIJoystick.JoystickMode = {
  Fixed = 0,
  Dynamic = 1,
  LocalDynamic = 2,
}

---The named widgets of a UI prefab, so that scripts find them by name instead of by path.
---@class UINameTable : Engine.Behaviour
---@field binds List<Brennik.UINameTable.BindPair>? # The authored names; the first lookup consumes them and leaves null.
---@field Lookup table<string, Engine.GameObject?> # The widgets by name, built on first use. Read-only.
UINameTable = {}

---@param name string
---@return Engine.GameObject?
function UINameTable:Find(name) end

---@param name string
---@param widget Engine.GameObject?
---@return boolean # False if the name is taken, in which case the first widget stays.
function UINameTable:Add(name, widget) end

---A nested canvas that is ordered by its group, so that its graphics draw above the models and effects before it.
---@class UIOverrideOrder : Engine.Behaviour
UIOverrideOrder = {}

---@return Engine.GameObject?
function UIOverrideOrder:GetTarget() end

---@param order integer
---@param orderInterval integer
---@param maxOrder integer
---@return integer incOrder
function UIOverrideOrder:SetOverrideOrder(order, orderInterval, maxOrder) end

function UIOverrideOrder:ResetRootCanvas() end

---The base of placeholders that instantiate a prefab below themselves when they are first enabled.
---@class UIPrefabLoader : Engine.Behaviour
UIPrefabLoader = {}

---Calls back with the instance as soon as it exists, which may be at once. Of several callbacks that wait, only the latest is called.
---@param callback fun(obj: Engine.GameObject)
function UIPrefabLoader:Wait(callback) end

---Loads a prefab from its bundle when it is enabled, and instantiates it. After a failure the next enabling tries again.
---@class UIPrefabLoaderAsync : UIPrefabLoader
---@field Prefab AssetID
UIPrefabLoaderAsync = {}

---A named, typed value that scripts write and binds show. The Init and Set methods differ only in the event they raise, so that a bind can snap to a first value and animate later ones.
---@class UIVariable
---@field ValueObject any # `ValueObject` for scripts, which get integers as plain numbers wherever that is exact. Read-only.
---@field Name string? # Read-only.
---@field Type integer # Read-only.
---@field OnValueChanged Event # Raised after a Set method has really changed the value. Handlers: `fun()`.
---@field OnValueInitialized Event # Raised after an Init method has really changed the value. Handlers: `fun()`.
UIVariable = {}

---@param value boolean
---@overload fun(self: UIVariable, value: number)
---@overload fun(self: UIVariable, value: integer)
---@overload fun(self: UIVariable, value: string?)
---@overload fun(self: UIVariable, value: any)
function UIVariable:InitValue(value) end

---@param value boolean
---@overload fun(self: UIVariable, value: number)
---@overload fun(self: UIVariable, value: integer)
---@overload fun(self: UIVariable, value: string?)
---@overload fun(self: UIVariable, value: any)
function UIVariable:SetValue(value) end

---@return UIVariable
function UIVariable.New() end

---@return boolean
function UIVariable:GetBoolean() end

---The low 32 bits of the integer slot.
---@return integer
function UIVariable:GetInteger() end

---@return number
function UIVariable:GetFloat() end

---@return string?
function UIVariable:GetString() end

---@return AssetID
function UIVariable:GetAsset() end

---@param value boolean
function UIVariable:InitBoolean(value) end

---@param value integer
function UIVariable:InitInteger(value) end

---@param value number
function UIVariable:InitFloat(value) end

---@param value string?
function UIVariable:InitString(value) end

---@param value boolean
function UIVariable:SetBoolean(value) end

---@param value integer
function UIVariable:SetInteger(value) end

---@param value number
function UIVariable:SetFloat(value) end

---@param value string?
function UIVariable:SetString(value) end

---@param bundleName string
---@param assetName string
---@overload fun(self: UIVariable, value: AssetID)
function UIVariable:SetAsset(bundleName, assetName) end

function UIVariable:ResetAsset() end

---Sets a slider from a float variable: an initial value snaps, later changes can be animated.
---@class UIVariableBindSlider : Brennik.UIVariableBind
---@field tweenSpeed number # Slider units per second; 0 applies changes at once.
---@field tweenType integer
---@field TweenSpeed number
UIVariableBindSlider = {}

---The variables of a UI prefab, on its root. It connects the binds below it, also those on objects that are still inactive.
---@class UIVariableTable : Engine.Behaviour
---@field variables List<UIVariable>? # The declared variables. Replacing them after the first lookup doesn't affect lookups.
UIVariableTable = {}

---@param name string
---@return UIVariable? # The variable of that name, or null.
function UIVariableTable:FindVariable(name) end

---The scripts' toolbox: requests, a cache of values, screenshots, files, layers and tweens.
---@class UtilHost
UtilHost = {}

---Keeps a value for as long as the process runs. A restart ends functions, and tables that hold functions, objects or instances of the scripts' classes.
---@param key string
---@param value any
function UtilHost.CacheData(key, value) end

---@param key string
---@param value? any
function UtilHost.DelCacheData(key, value) end

---Null for an unknown key, and for what a restart has ended.
---@param key string
---@return any
function UtilHost.GetCacheData(key) end

---@param path string
function UtilHost.DeleteFile(path) end

---@param path string
---@param length integer
---@return integer # 0 if the file has at most this many bytes, 1 if there is none, 2 if it is longer.
function UtilHost.IsFileInfoLimit(path, length) end

---@param path string
---@return integer # The file's length in kilobytes, rounded down; −1 if there is none.
function UtilHost.GetFileInfoLength(path) end

---@param obj Engine.GameObject?
---@return string
function UtilHost.GetGameObjectFullPath(obj) end

---Moves all active objects from this one down that carry a renderer to a layer.
---@param obj Engine.GameObject
---@param layer integer
function UtilHost.SetRendererLayer(obj, layer) end

---Moves this object and all active ones below it to a layer.
---@param obj Engine.GameObject
---@param layer integer
function UtilHost.SetLayer(obj, layer) end

---Has no effect; scripts copy with `ClipboardTool`.
---@param text string
function UtilHost.CopyToClipboard(text) end

---Lets the follow camera take its own field of view again.
function UtilHost.ForceReSetCamera() end

---@param logType Engine.LogKind
function UtilHost.SetFilterLogType(logType) end

---@param action fun()
---@param log_time? number
---@param format? string
---@return number # Milliseconds that the action took.
function UtilHost.WatchFunRunTime(action, log_time, format) end

---@param setter fun(obj: number)
---@param start number
---@param end_ number
---@param duration number
---@return Tween.Tween
function UtilHost.TweenTo(setter, start, end_, duration) end

---@param url string # The address.
---@param complete? (fun(arg1: boolean, arg2: string))? # Receives whether it succeeded, and the response or the error.
---@param timeout? integer # Seconds.
function UtilHost.RequestGet(url, complete, timeout) end

---@param url string
---@param postData string
---@param complete? (fun(arg1: boolean, arg2: string))?
---@param timeout? integer
function UtilHost.RequestPost(url, postData, complete, timeout) end

---Writes the response to a file, creating its folder if necessary.
---@param url string
---@param path string
---@param complete (fun(arg1: boolean, arg2: string))?
---@param timeout? integer
function UtilHost.Download(url, path, complete, timeout) end

---Sends a file. Reports true and the server's answer, whatever its status, or false and the error if there is none.
---@param url string
---@param path string
---@param complete (fun(arg1: boolean, arg2: string))?
---@param timeout? integer
---@return boolean # False if the file can't be read; then nothing is sent.
function UtilHost.Upload(url, path, complete, timeout) end

---Captures the screen as a texture once the frame has been drawn.
---@param callback fun(obj: Engine.Texture2D?) # Gets the texture, or null if it can't be made.
---@param size integer # How many times the size of the screen.
---@param convertJPG boolean # Encodes the screenshot as JPEG and decodes it again.
---@overload fun(path: string, callback?: (fun(arg1: boolean, arg2: string))?, size?: integer)
function UtilHost.Screenshot(callback, size, convertJPG) end

---@param callback fun(obj: Engine.Texture2D?)
function UtilHost.ScreenshotByJpg(callback) end

---@param callback fun(obj: Engine.Texture2D?)
function UtilHost.ScreenshotByPng(callback) end

---Writes a texture as a JPEG file, in a frame if there is one.
---@param source Engine.Texture2D
---@param path string
---@param frame? Engine.Texture2D?
---@return boolean # Whether that worked.
function UtilHost.SaveScreenshot(source, path, frame) end

---Shows the video player on its object in a raw image, which stays hidden until playback starts.
---@class VideoMovie : Engine.Behaviour
VideoMovie = {}

---The URL of a file that is packaged with the program.
---@param fileName string
---@return string
function VideoMovie:GetFilePath(fileName) end

---The path of a packaged file, in the form for opening bundles.
---@param fileName string
---@return string
function VideoMovie:GetFilePath2(fileName) end

---Calls back at once with the clip of a bundle file, or with null. The bundle stays open.
---@param path string
---@param callback (fun(obj: Engine.Video.VideoClip?))?
function VideoMovie:LoadVideoClicp(path, callback) end

---@param clip Engine.Video.VideoClip?
---@param play boolean
---@overload fun(self: VideoMovie, url: string, play: boolean)
function VideoMovie:SetVideoClip(clip, play) end

---@param replay boolean # Starts from the first frame.
function VideoMovie:Play(replay) end

function VideoMovie:PlayOrPause() end

function VideoMovie:Pause() end

function VideoMovie:Stop() end

---The video's length in whole seconds; 0 until it is prepared.
---@return integer
function VideoMovie:GetTime() end

---Seeks and plays.
---@param seconds number
function VideoMovie:SetTime(seconds) end

---Sets the callback for each decoded frame. Like the next three, it ignores null.
---@param cb (fun(obj: Engine.Video.VideoPlayer))?
function VideoMovie:SetVideoPlayingCallBack(cb) end

---Sets the callback for the end of preparation.
---@param cb (fun(obj: Engine.Video.VideoPlayer))?
function VideoMovie:SetPlayerPlayCallBack(cb) end

---@param cb (fun(obj: Engine.Video.VideoPlayer))?
function VideoMovie:SetPlayEndOrPlayLoopCallBack(cb) end

---@param cb (fun(arg1: Engine.Video.VideoPlayer, arg2: string))?
function VideoMovie:SetPlayerErrorCallBack(cb) end

---Hosts a scene's weather: advances and draws it after the main camera's opaque objects.
---@class WeatherSetting : Engine.Behaviour
WeatherSetting = {}

---Fades to a weather at once, in place of any pending one. After it the next queue starts.
---@param weatherID integer
function WeatherSetting:ChangeWeather(weatherID) end

---Sets the weather's time of day in seconds, so that it can follow a day/night clock.
---@param time number
function WeatherSetting:SetTime(time) end

---Shows a web page inside the game.
---@class WebView
WebView = {}

---@param url string
function WebView.Open(url) end

---Packs files and folders into archives for the scripts, and unpacks them.
---@class ZipUtils
ZipUtils = {}

---Packs one file.
---@param fileToZip string # The file.
---@param zipedPath string # The folder that gets the archive.
---@param zipedFileName? string # The archive's name without extension; that of the file if empty.
---@param action? (fun())? # Called after success.
---@param compressionLevel? integer # From 0 to 9.
---@param blockSize? integer # Bytes that are copied at a time.
---@param isEncrypt? boolean # Protects the archive with the password of the settings.
function ZipUtils.ZipFile(fileToZip, zipedPath, zipedFileName, action, compressionLevel, blockSize, isEncrypt) end

---Packs a folder recursively; empty folders are left out.
---@param directoryToZip string
---@param zipedPath string
---@param zipedFileName? string
---@param action? (fun())?
---@param isEncrypt? boolean
function ZipUtils.ZipDirectory(directoryToZip, zipedPath, zipedFileName, action, isEncrypt) end

---Unpacks an archive into a folder. Entries that would land outside it are left out; an archive that doesn't fit on the disk is refused.
---@param zipFile string
---@param targetDirectory string
---@param action? (fun())?
---@param password? string
---@param overWrite? boolean
function ZipUtils.UnZip(zipFile, targetDirectory, action, password, overWrite) end

-- Delegate constructors. A plain function will do wherever a delegate is wanted; these bind one to its first argument.

AssetManager = {}

---@return fun(progress: number, downloadSpeed: integer, bytesDownloaded: integer, contentLength: integer) # Receives the progress of a download.
function AssetManager.UpdateDelegate(f, owner) end

Brennik.EventTriggerListener = {}

---@return fun(eventData: Engine.EventSystems.AxisEventData)
function Brennik.EventTriggerListener.AxisEventDelegate(f, owner) end

---@return fun(eventData: Engine.EventSystems.BaseEventData)
function Brennik.EventTriggerListener.BaseEventDelegate(f, owner) end

---@return fun(eventData: Engine.EventSystems.PointerEventData)
function Brennik.EventTriggerListener.PointerEventDelegate(f, owner) end

---@return fun(): integer # Returns the number of cells.
function Brennik.ListView.CellCountDelegate(f, owner) end

---@return fun(index: integer): Engine.GameObject? # Returns the cell object for an index.
function Brennik.ListView.GetCellDelegate(f, owner) end

---@return fun(index: integer): Vector2 # Returns the width and height of one cell.
function Brennik.ListView.GetCellSizeDelegate(f, owner) end

---@return fun(index: integer, cell: Engine.GameObject) # Takes back a cell that has left the window.
function Brennik.ListView.RecycleCellDelegate(f, owner) end

---@return fun(...: any) # A handler of a `Signal`. A Lua handler gets the elements of the array as separate arguments.
function Brennik.SignalDelegate(f, owner) end

Brennik.ToggleClickHandler = {}

---@return fun(eventData: Engine.EventSystems.PointerEventData)
function Brennik.ToggleClickHandler.PointerEventDelegate(f, owner) end

---@return fun(hit: Engine.RayHit) # Receives the point of the layer "Walkable" that was tapped.
function ClickManager.ClickGroundDelegate(f, owner) end

---@return fun(arg1: Engine.Video.VideoPlayer, arg2: string)
function Engine.Video.VideoPlayer.ErrorHandler(f, owner) end

---@return fun(obj: Engine.Video.VideoPlayer)
function Engine.Video.VideoPlayer.EventHandler(f, owner) end

---@return fun(arg1: Engine.Video.VideoPlayer, arg2: integer)
function Engine.Video.VideoPlayer.FrameReadyHandler(f, owner) end

---@return fun(obj: Gesture)
function Gesture.Handler(f, owner) end

---@return fun() # Fills the cell again.
function ListViewCell.RefreshCell(f, owner) end

---@return fun(scroller: ScrollList.RecyclingList, dataIndex: integer, cellIndex: integer): ScrollList.RecyclingCell? # Returns the filled cell for a data index.
function ListViewDelegate.CellViewDelegate(f, owner) end

---@return fun(dataIndex: integer): integer # Returns a cell's length along the scroll axis.
function ListViewDelegate.CellViewSizeDelegate(f, owner) end

---@return fun(): integer # Returns the number of cells.
function ListViewDelegate.NumberOfCellsDelegate(f, owner) end

---@return fun(cell: ListViewCell, dataIndex: integer, cellIndex: integer) # Fills a cell for a data index.
function ListViewSimpleDelegate.CellRefreshDelegate(f, owner) end

---@return fun(dataIndex: integer): integer # Returns a cell's length along the scroll axis.
function ListViewSimpleDelegate.CellSizeDelegate(f, owner) end

---@return fun(): integer # Returns the number of cells.
function ListViewSimpleDelegate.NumberOfCellsDelegate(f, owner) end

---@return fun(other: Engine.GameObject) # Receives the object that has entered.
function ListenTrigger.TriggerEnterDelegate(f, owner) end

NetClientExtensions = {}

---@return fun(message: any, len: integer) # Takes a message: a view of the client's buffer, valid during the call, and its length.
function NetClientExtensions.ReceiveMessageDelegate(f, owner) end

---@return fun(index: integer, cell: Engine.GameObject) # Called before a cell returns to the pool.
function PageViewSimpleDelegate.CellRecycleDelegate(f, owner) end

---@return fun(index: integer, cell: Engine.GameObject) # Fills a cell for an index.
function PageViewSimpleDelegate.CellRefreshDelegate(f, owner) end

---@return fun(): integer # Returns the number of cells.
function PageViewSimpleDelegate.NumberOfCellsDelegate(f, owner) end

SrpEngine.Modules.AssetABDelegateLoader = {}

---@return fun(bundleName: string, async: boolean)
function SrpEngine.Modules.AssetABDelegateLoader.LoadAssetBundleDelegate(f, owner) end

---@return fun(bundleName: string)
function SrpEngine.Modules.AssetABDelegateLoader.ReleaseAssetBundleDelegate(f, owner) end

SrpEngine.Modules.AssetDelegateLoader = {}

---@return fun(bundleName: string, assetName: string, subAssetName: string, type: table, session: integer, async: boolean)
function SrpEngine.Modules.AssetDelegateLoader.LoadObjectDelegate(f, owner) end

---@return fun(obj: Engine.EngineObject)
function SrpEngine.Modules.AssetDelegateLoader.ReleaseObjectDelegate(f, owner) end

SrpEngine.Modules.NetClient = {}

---@return fun(isCompleted: boolean)
function SrpEngine.Modules.NetClient.ConnectDelegate(f, owner) end

---@return fun()
function SrpEngine.Modules.NetClient.DisconnectDelegate(f, owner) end

---@return fun(message: string, length: integer)
function SrpEngine.Modules.NetClient.ReceiveDelegate(f, owner) end

---@return fun()
function Std.Action(f, owner) end

---@return fun(obj: Engine.AnimationEvent)
function Std.Action_AnimationEvent(f, owner) end

---@return fun(obj: Engine.AsyncOperation)
function Std.Action_AsyncOperation(f, owner) end

---@return fun(obj: Engine.EngineObject)
function Std.Action_EngineObject(f, owner) end

---@return fun(obj: Engine.GameObject)
function Std.Action_GameObject(f, owner) end

---@return fun(arg1: Engine.GameObject, arg2: integer)
function Std.Action_GameObject_int(f, owner) end

---@return fun(obj: QingGongState)
function Std.Action_QingGongState(f, owner) end

---@return fun(arg1: Engine.SceneManagement.Scene, arg2: Engine.SceneManagement.Scene)
function Std.Action_Scene_Scene(f, owner) end

---@return fun(obj: Engine.Texture)
function Std.Action_Texture(f, owner) end

---@return fun(obj: Engine.Texture2D)
function Std.Action_Texture2D(f, owner) end

---@return fun(obj: Engine.Playables.TimelineDirector)
function Std.Action_TimelineDirector(f, owner) end

---@return fun(obj: Tween.Tween)
function Std.Action_Tween(f, owner) end

---@return fun(obj: Vector2)
function Std.Action_Vector2(f, owner) end

---@return fun(obj: Engine.Video.VideoClip?)
function Std.Action_VideoClip(f, owner) end

---@return fun(obj: boolean)
function Std.Action_bool(f, owner) end

---@return fun(arg1: boolean, arg2: integer)
function Std.Action_bool_int(f, owner) end

---@return fun(arg1: boolean, arg2: integer, arg3: string)
function Std.Action_bool_int_string(f, owner) end

---@return fun(arg1: boolean, arg2: string)
function Std.Action_bool_string(f, owner) end

---@return fun(arg1: boolean, arg2: string, arg3: string)
function Std.Action_bool_string_string(f, owner) end

---@return fun(arg1: number, arg2: integer)
function Std.Action_double_int(f, owner) end

---@return fun(obj: number)
function Std.Action_float(f, owner) end

---@return fun(arg1: number, arg2: number)
function Std.Action_float_float(f, owner) end

---@return fun(obj: integer)
function Std.Action_int(f, owner) end

---@return fun(arg1: integer, arg2: string)
function Std.Action_int_string(f, owner) end

---@return fun(obj: string)
function Std.Action_string(f, owner) end

---@return fun(arg1: string, arg2: Engine.AnimatorStateInfo)
function Std.Action_string_AnimatorStateInfo(f, owner) end

---@return fun(arg1: string?, arg2: AssetBundleFileInfo)
function Std.Action_string_AssetBundleFileInfo(f, owner) end

---@return fun(arg1: string?, arg2: string?)
function Std.Action_string_string(f, owner) end

---@return fun(arg1: string, arg2: string, arg3: Engine.EngineObject)
function Std.Action_string_string_EngineObject(f, owner) end

---@return fun(arg: number): boolean
function Std.Func_float_bool(f, owner) end

---@return fun(): any
function Std.Func_object(f, owner) end

---@return fun(arg1: string, arg2: integer, arg3: string): string
function Std.Func_string_int_char_char(f, owner) end

---@return fun(): number
function Tween.Getter_float(f, owner) end

---@return fun(obj: Color)
function Tween.Setter_Color(f, owner) end

---@return fun(obj: Vector3)
function Tween.Setter_Vector3(f, owner) end

---@return fun(dragData: any, dragGo: Engine.GameObject) # Receives the payload and the object that was dropped.
function UIDrag.DropCallBackAction(f, owner) end
